import { CnTools, toast } from '../../../app';
import { Config } from '../../../config';
import { ConfigTools, Count, DataItem, Datas } from '../../../data';
import { atWork, type Button } from '../../../kit';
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

/** Of wood, silver and gold: their clips are numbered 1 to 3. */
const boxes = [4020635, 4020640, 4020650];
const kindOf = (id: number) => Math.max(0, boxes.indexOf(id)) + 1;
const others = 'Fx_ui_tongrenxiangshijian';
const players = 'Fx_ui_tongrenxiangzhujue';

type Event = NonNullable<ReturnType<typeof eventNow>>;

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
    const deeds: readonly [Button, () => unknown][] = [
      [btnFight, () => ask(btnFight, 'tongRenXiangFight')],
      [btnOmit, () => this.part(btnOmit, 'tongRenXiangForward')],
      [btnOmitPlayer, () => this.part(btnOmitPlayer, 'tongRenXiangForward')],
      [btnHolpen, () => this.callForHelp(btnHolpen)],
      [btnHolpenPlayer, () => this.callForHelp(btnHolpenPlayer)],
      [btnOpen, () => this.openBox(btnOpen)],
      [btnLeave, () => ask(btnLeave, 'tongRenXiangForward')],
    ];
    // One thing at a time: nobody walks past a foe whom he has just attacked.
    const isBusy = () => deeds.some(([{ isAtWork }]) => isAtWork);
    for (const [button, act] of deeds) screen.addStageClick(button, () => isBusy() || act());
  }

  /** Follows the player's record: lets in whom it names, once, and keeps up with his wounds and with keys. */
  update() {
    const event = eventNow();
    // Where nobody is, each level has a door of its own, or none.
    const sign = event ? `${event.id} ${explorer().indexId?.low ?? ''}` : `${levelNow()?.id}`;
    if (event && pages[event.type]) this.drawFoe();
    if (event?.type === box) this.drawBox(event);
    if (sign === this.shown) return;
    this.shown = sign;
    if (!event) this.rest();
    else if (event.type === merchant) this.meetMerchant();
    else if (event.type === box) this.findBox(event);
    else this.meet(pages[event.type]);
  }

  /** Nobody is there. */
  private rest() {
    this.panel.c_state_to_explore();
    this.gate.rest(levelNow()!.id);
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

  private part(button: Button, request: 'tongRenXiangForward' | 'tongRenXiangMark') {
    const [figures, name] = this.figure;
    return this.end(button, [figures, `${name}_show03`], () => ask(button, request));
  }

  /** Plays how it ends, then asks the server. What still stands there after the answer comes in again. */
  private async end(button: Button, clip: [Figures, string], send: () => Promise<unknown>) {
    const { shown } = this;
    const stop = atWork(button);
    const isSeen = await this.gate.show(...clip);
    stop();
    if (!isSeen) return;
    await send();
    if (this.panel.isDisposed || this.shown !== shown) return;
    this.shown = undefined;
    this.update();
  }

  /** The others of the team may beat him; each player has one mark for that. */
  private callForHelp(button: Button) {
    const { helpList = [] } = Datas.allData.tongRenXiangTeamInfo ?? {};
    const own = helpList.filter(({ baseRole, isAward }) => !isAward && baseRole?.id === Datas.role.base.id);
    if (own.some(({ isKill }) => isKill)) return toast('标记的奖励未领取');
    const mark = () => this.part(button, 'tongRenXiangMark');
    const standing = own.at(-1);
    if (!standing) return void mark();
    const now = this.foe;
    openPanel('PanelTongRenHead', (panel) =>
      panel.setFoes(now, standing, () => !this.panel.isDisposed && eventNow() && mark()),
    );
  }

  private drawBox({ monsterId, boxKey: [key, count = 0] }: Event) {
    const { c_open, comOneNeed, comTongRenFightAward } = this.panel;
    comTongRenFightAward.c_tab.selectedIndex = kindOf(monsterId) - 1;
    c_open.page = !key || DataItem.getItemCountNum(key) >= count ? 'yes' : 'no';
    if (key) comOneNeed.component.setData(key, count);
  }

  private async findBox({ monsterId, boxKey }: Event) {
    const { panel, gate } = this;
    panel.c_state_to_empty();
    if (!(await gate.open(levelNow()!.id, 'open2'))) return;
    if (await gate.show(others, `baoxiang0${kindOf(monsterId)}show`))
      panel.c_state.page = boxKey.length ? 'award2' : 'award';
  }

  /** The lid moves only for whoever holds the key. */
  private openBox(button: Button) {
    const { monsterId, boxKey } = eventNow()!;
    if (this.panel.c_open_is_no) return toast(`${Config.getItem(boxKey[0])?.name}不足`);
    const lid = `baoxiang0${kindOf(monsterId)}open`;
    return this.end(button, [others, lid], () => ask(button, 'tongRenXiangOpenBox', monsterId));
  }

  /** He does not stand in the way: the player goes on, once, and his stall stays open for a while. */
  private meetMerchant() {
    this.rest();
    this.openStall();
    ask('tongRenXiangForward');
  }
}
