import { App, LongTools, SoundPlayer, StrExt, toast } from '../../app';
import { Config } from '../../config';
import { Datas, ServerTime } from '../../data';
import { storage } from '../../engine';
import { ask, GameServerSenderNew } from '../../net';
import type { ChessWarBattlefieldInfoClient, ChessWarFightChessboardInfo } from '../../proto';
import { BasePanel, openPanel } from '../../ui';
import type { UI_ComFightTop, UI_PanelChessWarFight } from '../../ui/views/ChessWar';
import { PanelAlert } from '../../widgets/dialogs';
import { showFlag } from '../../widgets/head/showFlag';
import { oneFight } from '../../widgets/oneFight';
import { boardNow, guildsNow, ownCorner } from './board';
import { dots, hasFreeGift } from './rules';
import { Stones } from './Stones';

const levels = [undefined, 'low', 'mid', 'high'] as const;
const places = ['one', 'two', 'three', 'four'] as const;
/** From so many points on players may pass their battles over. */
const skipScore = 200;
/** The whole board stands in the middle then. */
const overview = { x: 150, y: 0 };

/** The board: all of it, or one corner from close by, where the player attacks. */
export class PanelChessWarFight extends BasePanel<UI_PanelChessWarFight> {
  private stones!: Stones;

  protected override onInit() {
    super.onInit();
    const { panel } = this;
    const { btnRank, btnBag, btnBack, BtnOrd, touchView, btnSkip } = panel;
    const { comChessboard } = panel.comChessboardView;
    this.stones = new Stones(comChessboard);
    this.addStageClick(btnRank, () => openPanel('PanelChessWarRank'));
    this.addStageClick(btnBag, () => openPanel('PanelChessWarGift'));
    this.addStageClick(btnBack, () => openPanel('PanelChessWarMain', () => PanelChessWarFight.dispose()));
    this.addStageClick(BtnOrd, () => this.look(panel.c_state_is_all));
    this.addStageClick(touchView, () => this.look(true));
    this.addStageClick(comChessboard, ({ x, y }) => this.attack({ x, y }));
    this.addStageClick(comChessboard.btnQiHe, () =>
      oneFight(comChessboard.btnQiHe, () => ask(comChessboard.btnQiHe, 'chessWarEmptyBattle')),
    );
    this.addStageClick(btnSkip, () => this.changeSkip());
    this.tick('reset', () => this.countDown());
  }

  protected override onShown() {
    super.onShown();
    this.look(false);
    this.playMusic();
    GameServerSenderNew.chessWarFightInfo();
  }

  protected override onHide() {
    super.onHide();
    SoundPlayer.playBg();
  }

  /** After a battle, too, which has music of its own. */
  playMusic() {
    SoundPlayer.inst.play(App.getSoundPath(Config.Data.Sound.qipanBg));
  }

  override update() {
    this.showChange(boardNow().info);
  }

  /** Draws these places, and all that is written around the board. */
  showChange(cells: readonly ChessWarFightChessboardInfo[] = []) {
    const { panel } = this;
    const { comChessboard } = panel.comChessboardView;
    const { flag, gangName = '', serverName = '', battlefieldType = 0, isAllClear } = boardNow();
    for (const { chessboardInfo = {}, canAtk } of cells) this.stones.draw(chessboardInfo, this.size, canAtk);
    this.drawGuilds();
    comChessboard.c_vessel.page = isAllClear ? 'yes' : 'no';
    comChessboard.c_level.page = levels[battlefieldType] ?? 'hide';
    showFlag(panel.ldFlag, flag);
    panel.tfFactionName.plainText = gangName;
    panel.tfServer.setVars(serverName);
    panel.tfCredits.text = `${boardNow().personalScore ?? 0}`;
    panel.tfskill.text = `${boardNow().fightCount ?? 0}`;
    panel.btnSkip.selected = this.maySkip && storage.get(this.skipKey) === '1';
    this.updateRedPointGift();
    this.countDown();
  }

  updateFightCount(fightCount = 0, nextResetTime?: Parameters<typeof LongTools.toNumber>[0]) {
    Object.assign(boardNow(), { fightCount, nextResetTime });
    this.showChange();
  }

  updateRedPointGift() {
    this.panel.btnBag.c_hint.page = hasFreeGift() ? 'yes' : 'no';
  }

  // The view

  private get size() {
    return this.panel.c_state_is_all ? 's' : 'l';
  }

  /** From close by at what is to be won, else at the player's own corner. */
  private look(isClose: boolean) {
    const { c_state, comChessboardView } = this.panel;
    c_state.page = isClose ? 'fight' : 'all';
    for (const stone of this.stones.all) stone.c_size.page = this.size;
    const { viewWidth, viewHeight } = comChessboardView.scroll!;
    const corner = ownCorner();
    const end = Number.MAX_VALUE;
    if (!isClose) comChessboardView.scroll!.set(overview.x, overview.y);
    else if (boardNow().isAllClear) {
      const { comChessboard } = comChessboardView;
      const box = comChessboardView.toLocal(comChessboard.btnQiHe.toGlobal({ x: 60, y: 60 }));
      const { x, y } = comChessboardView.scroll!;
      comChessboardView.scroll!.set(x + box.x - viewWidth / 2, y + box.y - viewHeight / 2);
    } else comChessboardView.scroll!.set(corner % 2 ? 0 : end, corner > 2 ? end : 0);
  }

  private drawGuilds() {
    const { comTeamName1, comTeamName2, comTeamName3, comTeamName4 } = this.panel.comChessboardView.comChessboard;
    const labels = [comTeamName1, comTeamName2, comTeamName3, comTeamName4];
    for (const [place, guild] of guildsNow().entries()) {
      const label = labels[(guild.teamId ?? 0) - 1];
      if (label) drawGuild(label, guild, place);
    }
  }

  // What the player does

  private attack(point: { x: number; y: number }) {
    const { panel } = this;
    const stone = this.stones.nearest(point, 21);
    if (!stone || panel.c_state_is_all) return;
    const { x = 0, y = 0 } = stone.component.cell;
    if (stone.c_canFight_is_no) return toast(Config.Data.Lang.zlqjCannotGrapePrompt);
    PanelAlert.showWithKeyContentsArgs('ChessWarAtkTips', Config.Data.Lang.chessAtkTips, [], () =>
      oneFight(stone, () => ask(stone, 'chessWarBattle', x, y)),
    );
  }

  private get skipKey() {
    return `chessWar__${Datas.role.base.id}_isSelected`;
  }

  private get maySkip() {
    return (boardNow().personalScore ?? 0) >= skipScore;
  }

  private changeSkip() {
    const { btnSkip } = this.panel;
    if (btnSkip.selected && !this.maySkip) {
      btnSkip.selected = false;
      toast(`积分达到${skipScore}解锁`);
    }
    storage.set(this.skipKey, btnSkip.selected ? '1' : '0');
  }

  /** Until the player can fight again. */
  private countDown() {
    const { c_time, tfTime } = this.panel;
    const reset = LongTools.toNumber(boardNow().nextResetTime);
    const left = reset - ServerTime.getServerTime();
    c_time.page = reset && left >= 0 ? 'yes' : 'no';
    tfTime.text = [left / 60, left % 60].map((part) => `${Math.floor(part)}`.padStart(2, '0')).join(':');
  }
}

function drawGuild(label: UI_ComFightTop, guild: ChessWarBattlefieldInfoClient, place: number) {
  const { id, name = '', serverName = '', score = 0, surplusNum = 0 } = guild;
  const isThere = !LongTools.isZeroOrNull(id);
  label.c_empty.page = isThere ? 'no' : 'yes';
  label.c_rank.page = isThere ? places[place] : 'empty';
  label.c_oneself.page = isThere && LongTools.equals(id, boardNow().gangId) ? 'yes' : 'no';
  label.tfTeamName.plainText = name;
  label.tfServerName.plainText = serverName;
  label.tfTeamScore.setVars(score);
  label.tfSurplus.setVars(surplusNum);
}
