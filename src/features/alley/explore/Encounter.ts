import { CnTools, toast } from '../../../app';
import { Config } from '../../../config';
import { ConfigTools, Count, DataItem, Datas } from '../../../data';
import type { Button, KitObject } from '../../../kit';
import { ask } from '../../../net';
import { type BasePanel, openPanel } from '../../../ui';
import type { UI_PanelTongRenFight } from '../../../ui/views/TongRen';
import { type Foe, healthOf, nameOf } from './foes';
import { type Figures, Gate } from './Gate';
import { eventNow, explorer, levelNow } from './rules';

/** By the column `type` of `BronzeMenEvent`. */
const [man, boss, box, player, merchant] = [1, 2, 3, 4, 5];

const pages: Record<number, 'enemy' | 'boss' | 'player' | undefined> = {
  [man]: 'enemy',
  [boss]: 'boss',
  [player]: 'player',
};

/** Kinds of boxes: of wood, silver and gold. */
const boxes = [4020635, 4020640, 4020650];
const others = 'Fx_ui_tongrenxiangshijian';
const players = 'Fx_ui_tongrenxiangzhujue';

/** What a step has led to, from its entrance to its end. */
export class Encounter {
  private readonly gate: Gate;
  /** Which one was let in. */
  private shown?: string;

  constructor(
    screen: BasePanel<UI_PanelTongRenFight>,
    private readonly panel: UI_PanelTongRenFight,
    /** A merchant has come: his stall opens. */
    private readonly openStall: () => void,
  ) {
    this.gate = new Gate(panel);
    const { btnFight, btnOmit, btnOmitPlayer, btnLeave, btnHolpen, btnHolpenPlayer, btnOpen } = panel;
    screen.addStageClick(btnFight, () => ask(btnFight, 'tongRenXiangFight'));
    screen.addStageClick(btnLeave, () => ask(btnLeave, 'tongRenXiangForward'));
    for (const button of [btnOmit, btnOmitPlayer])
      screen.addStageClick(button, () => this.part(button, () => ask(button, 'tongRenXiangForward')));
    for (const button of [btnHolpen, btnHolpenPlayer]) screen.addStageClick(button, () => this.callForHelp(button));
    screen.addStageClick(btnOpen, () => this.openBox(btnOpen));
  }

  /** Follows the player's record: lets in whom it names, once, and keeps up with his wounds. */
  update() {
    const event = eventNow();
    const { indexId, battleInfo } = explorer();
    const sign = event ? `${event.id} ${indexId?.low ?? ''}` : '';
    if (event && pages[event.type]) this.drawFoe();
    if (sign === this.shown) return;
    this.shown = sign;
    if (!event) {
      this.panel.c_state_to_explore();
      this.gate.rest(levelNow()!.id);
    } else if (event.type === merchant) this.meetMerchant();
    else if (event.type === box) this.findBox();
    else if (battleInfo || event.monsterId) this.meet(pages[event.type]);
  }

  private get foe(): Foe {
    const { battleInfo = {} } = explorer();
    return eventNow()?.type === player ? battleInfo : { monsterId: eventNow()?.monsterId, hp: battleInfo.hp };
  }

  /** The figure of whoever stands there, and its clips. */
  private get figure(): [Figures, string] {
    const { monsterId = 0, teamBlob } = this.foe;
    const { skin, realmId = 0, id } = teamBlob?.info ?? {};
    if (teamBlob) return [players, ConfigTools.getCharacterResByBaseRoleDTO(skin, realmId, id).brozenMan];
    return [others, Config.getCharacterRes(Config.getMonster(monsterId)?.resId ?? 0)?.brozenMan ?? ''];
  }

  private drawFoe() {
    const { tfName, tfArea, tfPow, bar, c_fought } = this.panel;
    const { teamBlob } = this.foe;
    tfName.plainText = nameOf(this.foe);
    Object.assign(bar, healthOf(this.foe));
    c_fought.page = explorer().battleInfo?.isFight ? 'yes' : 'no';
    if (!teamBlob) return;
    tfArea.setVars(teamBlob.info?.serverName ?? '');
    tfPow.tfPow.text = CnTools.formatNum(Count.getEnemyNowPower_tongren(teamBlob));
  }

  private async meet(page: 'enemy' | 'boss' | 'player' = 'enemy') {
    const { id } = levelNow()!;
    const [figures, name] = this.figure;
    this.panel.c_state_to_empty();
    if (!(await this.gate.open(id, 'open'))) return;
    if (await this.gate.show(figures, `${name}_show0${this.gate.hasDoor(id) ? 1 : 2}`)) this.panel.c_state.page = page;
  }

  /** He goes; only then the request is sent. Refused, he stands there again. */
  private async part(button: KitObject, send: () => Promise<unknown>) {
    if (button.isAtWork || this.panel.c_state_is_empty) return;
    const { page } = this.panel.c_state;
    const [figures, name] = this.figure;
    this.panel.c_state_to_empty();
    if (!(await this.gate.show(figures, `${name}_show03`))) return;
    if (!(await send()) && !this.panel.isDisposed) this.meet(page as 'enemy');
  }

  /** The others of the team may beat him; each player has one mark for that. */
  private callForHelp(button: Button) {
    const { helpList = [] } = Datas.allData.tongRenXiangTeamInfo ?? {};
    const own = helpList.filter(({ baseRole, isAward }) => !isAward && baseRole?.id === Datas.role.base.id);
    if (own.some(({ isKill }) => isKill)) return toast('标记的奖励未领取');
    const mark = () => this.part(button, () => ask(button, 'tongRenXiangMark'));
    const standing = own.at(-1);
    if (!standing) return void mark();
    const now = this.foe;
    openPanel('PanelTongRenHead', (panel) => panel.setFoes(now, standing, () => eventNow() && mark()));
  }

  private async findBox() {
    const { panel } = this;
    const { monsterId, boxKey } = eventNow()!;
    const kind = Math.max(0, boxes.indexOf(monsterId));
    const [key, count = 0] = boxKey;
    panel.c_state_to_empty();
    panel.comTongRenFightAward.c_tab.selectedIndex = kind;
    if (!(await this.gate.open(levelNow()!.id, 'open2'))) return;
    if (!(await this.gate.show(others, `baoxiang0${kind + 1}show`))) return;
    panel.c_state.page = key ? 'award2' : 'award';
    panel.c_open.page = !key || DataItem.getItemCountNum(key) >= count ? 'yes' : 'no';
    if (key) panel.comOneNeed.component.setData(key, count);
  }

  /** The lid opens when the server has opened it. */
  private async openBox(button: Button) {
    const { monsterId } = eventNow() ?? {};
    const kind = boxes.indexOf(monsterId ?? 0);
    if (kind < 0 || button.isAtWork) return;
    await this.gate.show(others, `baoxiang0${kind + 1}open`);
    if (!(await ask(button, 'tongRenXiangOpenBox', monsterId)))
      await this.gate.show(others, `baoxiang0${kind + 1}show`);
  }

  /** He does not stand in the way: the player goes on, once, and his stall stays open for a while. */
  private meetMerchant() {
    this.panel.c_state_to_empty();
    this.gate.rest(levelNow()!.id);
    this.openStall();
    ask('tongRenXiangForward');
  }
}
