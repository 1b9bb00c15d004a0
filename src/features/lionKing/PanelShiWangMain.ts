/*
 * Draws the contest's home page from Datas and the stage rules, and leads the player on to the
 * other contest screens. onInit ties the buttons to their screens, some of them behind a check
 * that answers with a toast when the stage does not fit. onShown asks the server for the contest's
 * state, and update redraws from what Datas holds at that moment. No contest data is kept in the
 * panel, so update can run again whenever Datas changes.
 */
import { CnTools, LongTools, toast } from '../../app';
import { Config } from '../../config';
import { Datas } from '../../data';
import { ask } from '../../net';
import { openPanel } from '../../ui';
import type { UI_PanelShiWangMain } from '../../ui/views/ShiWang';
import { ContestMain } from '../../widgets/contest/ContestMain';
import { Standings } from '../../widgets/contest/Standings';
import { openAfter } from '../../widgets/present';
import { canAssist, dots, isGathering, isIn, isOver } from './rules';
import { stageNow, stages } from './windows/rules';

/** By the stage; between two contests the last page stays. */
const pages = [undefined, 'before', 'ready', 'fight', 'ready', 'fight', 'ready', 'fight', 'later'] as const;
/**
 * Longer answers are cut to their first hundred guilds before the list gets them.
 */
const longestList = 100;

/** The home of the lion-king contest: its stage, who takes part, and the ways to the lions. */
export class PanelShiWangMain extends ContestMain<UI_PanelShiWangMain> {
  protected readonly chat = 'shiwang';
  protected readonly rules = Config.Data.LangInfo.intorLionKing;
  private standings!: Standings;

  protected get contest() {
    return Datas.allData.lionKingServerInfo;
  }

  protected override onInit() {
    super.onInit();
    const { panel } = this;
    const { btnAward, btnOrd, btnPast, btnGuess, btnBag, btnMoreRank, btnFight, btnReadyFight, btnXiuQiu } = panel;
    this.standings = new Standings(this, panel, (score) => CnTools.formatNum(LongTools.toNumber(score)));
    this.addStageClick(btnAward, () => openPanel('PanelShiWangAward'));
    this.addStageClick(btnOrd, () => openPanel('PanelShiWangRank'));
    this.addStageClick(btnPast, () => openPanel('PanelShiWangSchedule'));
    this.addStageClick(btnXiuQiu, () => openPanel('PanelShiWangXiuQiu'));
    this.addStageClick(panel.btnZhuLi, () => openPanel('PanelShiWangGangPower'));
    this.addStageClick(btnFight, () => openPanel('PanelShiWangZhengBa'));
    this.addStageClick(btnGuess, () => {
      if (stageNow() < stages.guess) toast('最后一轮才可竞猜');
      else openPanel('PanelShiWangJingCai');
    });
    this.addStageClick(btnBag, () => {
      if (isGathering()) toast('资格确认阶段无法开启');
      else if (isOver()) toast('领奖阶段不可购买礼包');
      else openPanel('PanelShiWangGift');
    });
    // The stage is checked before the guild: while guilds still gather, nobody can have qualified,
    // and "未入围" would be the wrong answer.
    this.addStageClick(btnReadyFight, () => {
      if (isGathering()) toast('资格确认阶段无法备战');
      else if (isIn()) openPanel('PanelShiWangFightReady');
      else toast('未入围');
    });
    this.addStageClick(btnMoreRank, () =>
      openAfter(ask(btnMoreRank, 'lionKingGangRank'), ({ gangRank }) => {
        // The answer may come when the player has already moved on, or without a ranking; in both
        // cases nothing is opened.
        if (gangRank && this.onTop)
          openPanel('PanelShiWangWarInfo', (list) => list.setGuilds(gangRank.slice(0, longestList)));
      }),
    );
  }

  protected override onShown() {
    super.onShown();
    ask('lionKingInfo');
  }

  override update() {
    super.update();
    const { panel } = this;
    // The stage is the index: 3 gives 'fight', 8 gives 'later'. Stage 0 gives undefined, and the
    // check below then leaves the page as it was.
    const page = pages[stageNow()];
    if (page) panel.c_state.page = page;
    panel.c_rise.page = isIn() ? 'yes' : 'no';
    panel.btnFight.title = page === 'fight' && isIn() ? '上擂夺狮' : '看擂';
    panel.btnZhuLi.visible = canAssist();
    // A rank of 0, as set on an account change, counts as no rank and leads to one of the two
    // plain texts.
    if (Datas.myGangRank_sw) panel.tfRank.setVars(Datas.myGangRank_sw);
    else panel.tfRank.plainText = Datas.allData.gangdata?.gang ? '本帮未入围' : '未加入帮会';
    panel.tfGangNum.setVars(Datas.maxNum_sw);
    if (isOver()) this.standings.show(Datas.members, Datas.gangs);
    for (const [button, isRed] of Object.entries(dots))
      panel[button as keyof typeof dots].c_hint.page = isRed() ? 'yes' : 'no';
  }
}
