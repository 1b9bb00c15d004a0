import { LongTools, sayChanged } from '../../app';
import { type KitEvent, root } from '../../kit';
import { ask } from '../../net';
import type { ChessWarArrayingInfo, ChessWarBaseRoleDTO, ChessWarChessboardInfo } from '../../proto';
import { BasePanel, openPanel } from '../../ui';
import { UI_ComChessmen, type UI_PanelChessWarPrepare } from '../../ui/views/ChessWar';
import { isEnding, isPrepared, stageNow } from './rules';
import { Stones } from './Stones';

/** So far, in units of the screen, a finger goes before it draws somebody out of the list. */
const pull = 10;
/** Further sideways, it scrolls the list. */
const swipe = 20;
/** Who is carried is seen above the finger, and goes to the place below him. */
const lift = 50;
const reach = 35;
/** So near to a member the finger takes him off his place. */
const grip = 25;

/** Who is on his way to a place of the board. */
interface Carried {
  stone: UI_ComChessmen;
  member: number;
  /** He was taken off a place, not out of the list. */
  isPlaced: boolean;
  hasMoved?: boolean;
}

/** Before a round the guild puts its members on its places. */
export class PanelChessWarPrepare extends BasePanel<UI_PanelChessWarPrepare> {
  private stones!: Stones;
  private info: ChessWarArrayingInfo = {};
  private members: ChessWarBaseRoleDTO[] = [];
  private start = { x: 0, y: 0 };
  /** Out of the list, while it is not clear what the finger wants. */
  private touched?: ChessWarBaseRoleDTO;
  private hasMoved = false;
  private carried?: Carried;
  private target?: UI_ComChessmen;

  protected override onInit() {
    super.onInit();
    const { list, comChessboard, btnBack } = this.panel;
    const board = comChessboard.comChessboard;
    comChessboard.c_scene_to_ready();
    board.c_show_to_yes();
    board.c_level_to_hide();
    this.stones = new Stones(board);
    this.addStageClick(btnBack, () => openPanel('PanelChessWarMain', () => PanelChessWarPrepare.dispose()));
    list.itemRenderer = (i, row) => {
      row.data = this.members[i];
      row.component.setData(this.members[i]);
    };
    this.addStageListItemClick(list, (row) => {
      if (!this.hasMoved) ask(row, 'getUserInfo', row.data.roleInfo?.id ?? 0);
    });
    this.addStageEvent(list, 'touchBegin', (event: KitEvent) => this.touchMember(event));
    this.addStageEvent(board, 'touchBegin', (event: KitEvent) => this.touchPlace(event));
    for (const area of [list, board]) {
      this.addStageEvent(area, 'touchMove', (event: KitEvent) => this.move(event));
      this.addStageEvent(area, 'touchEnd', () => this.drop());
      this.addStageEvent(area, 'touchCancelled', () => this.letGo());
    }
  }

  protected override onHide() {
    super.onHide();
    this.letGo();
  }

  setData(info: ChessWarArrayingInfo) {
    this.info = info;
  }

  /** The server has moved somebody. */
  change(cells: readonly ChessWarChessboardInfo[] = [], members: readonly ChessWarBaseRoleDTO[] = []) {
    for (const cell of cells) this.stones.draw(cell, 'xl');
    const changed = new Map(members.map((member) => [member.roleInfo?.id, member]));
    this.info.roleInfo = this.info.roleInfo?.map((member) => changed.get(member.roleInfo?.id) ?? member);
    this.updateMembers();
  }

  /** The answer draws the board anew, unless its time has passed meanwhile. */
  override lookAgain() {
    if (isPrepared(stageNow()) && !isEnding()) ask('chessWarArrayingInfo');
  }

  override update() {
    const { chessboardInfo = [], teamId = 1, gangName = '' } = this.info;
    const { comChessboard } = this.panel.comChessboard;
    const { comTeamName1, comTeamName2, comTeamName3, comTeamName4 } = comChessboard;
    for (const [i, label] of [comTeamName1, comTeamName2, comTeamName3, comTeamName4].entries()) {
      label.visible = i + 1 === teamId;
      label.c_score_to_no();
      label.c_rank_to_empty();
      label.tfTeamName.plainText = gangName;
      label.tfServerName.text = '本帮阵地';
    }
    const end = Number.MAX_VALUE;
    this.panel.comChessboard.scroll!.set(teamId % 2 ? 0 : end, teamId > 2 ? end : 0);
    this.stones.clear();
    for (const cell of chessboardInfo) this.stones.draw(cell, 'xl');
    this.updateMembers();
  }

  /** Those without a place first, the strongest before the others. */
  private updateMembers() {
    const power = ({ roleInfo }: ChessWarBaseRoleDTO) => LongTools.toNumber(roleInfo?.power);
    this.members = [...(this.info.roleInfo ?? [])].sort(
      (one, other) => Number(!!one.isPut) - Number(!!other.isPut) || power(other) - power(one),
    );
    this.panel.list.numItems = this.members.length;
  }

  // The finger

  /** Moves under way. They name places, so nobody is taken from the board until it is drawn anew. */
  private moves = 0;

  private touchMember({ x, y, initiator }: KitEvent) {
    this.start = { x, y };
    this.hasMoved = false;
    this.touched = initiator.data?.roleInfo ? initiator.data : undefined;
  }

  private touchPlace({ x, y }: KitEvent) {
    this.start = { x, y };
    this.touched = undefined;
    const cell = this.stones.nearest({ x, y }, grip)?.component.cell;
    if (cell?.userId && !this.moves) this.carry(cell, true);
  }

  private move({ x, y }: KitEvent) {
    const [aside, up] = [Math.abs(x - this.start.x), Math.abs(y - this.start.y)];
    this.hasMoved ||= aside > pull || up > pull;
    if (this.touched && aside > swipe) this.touched = undefined;
    if (this.touched && up > pull && !this.touched.isPut) {
      const { roleInfo } = this.touched;
      this.touched = undefined;
      this.carry({ userId: roleInfo?.id, roleInfo, teamId: this.info.teamId }, false);
    }
    if (!this.carried) return;
    this.carried.hasMoved ||= this.hasMoved;
    this.aimAt(this.stones.nearest(this.carried.stone.toGlobal({ x: 0, y: 0 }), reach));
  }

  private carry(cell: ChessWarChessboardInfo, isPlaced: boolean) {
    this.letGo();
    const { panel, start } = this;
    const stone = UI_ComChessmen.createInstance();
    const { x, y } = panel.toLocal(start);
    stone.setPivot(0.5, 0.5, true);
    stone.setScale(2, 2);
    stone.setXY(x, y - lift);
    stone.touchable = false;
    stone.c_size_to_xl();
    stone.component.setData(cell);
    panel.addChild(stone);
    this.carried = { stone, member: cell.userId ?? 0, isPlaced };
    root.startDrag(stone);
  }

  /** The place to which he would go glows. */
  private aimAt(target?: UI_ComChessmen) {
    if (this.target && !this.target.isDisposed) this.target.c_canFight_to_no();
    this.target = target;
    target?.c_canFight_to_yes();
  }

  /** Over the list he leaves the board, on a place that somebody holds they change. */
  private async drop() {
    const { carried, target } = this;
    this.letGo();
    if (!carried?.hasMoved) return;
    const { member, isPlaced, stone } = carried;
    // Others place the same people: he is taken from where he stands by now.
    const from = isPlaced ? this.stones.holding(member) : undefined;
    const isOff = isPlaced && stone.y > this.panel.list.y;
    const to = isOff ? undefined : target;
    const answer = isOff ? from && takeOff(from) : to && put(member, to, from);
    if (!answer) return;
    this.moves++;
    const isDone = await answer;
    this.moves--;
    if (!this.onStage) return;
    // Who is refused sees where they stand by now.
    if (!isDone) return this.lookAgain();
    // The news that he had been moved was still under way, and the deed went to whoever had come to his place.
    const places = [from, to].map((place) => place && this.stones.of(place.component.cell));
    if (!places.includes(this.stones.holding(member))) sayChanged();
  }

  private letGo() {
    this.aimAt();
    this.touched = undefined;
    this.carried?.stone.dispose();
    this.carried = undefined;
  }
}

const takeOff = ({ component: { cell } }: UI_ComChessmen) => ask('chessWarArraying', cell.x ?? 0, cell.y ?? 0, 0, 2);

function put(member: number, to: UI_ComChessmen, from?: UI_ComChessmen) {
  const { x = 0, y = 0 } = to.component.cell;
  if (!from) return ask(to, 'chessWarArraying', x, y, member, 1);
  const { x: startX = 0, y: startY = 0 } = from.component.cell;
  return ask(to, 'chessWarArrayingExchange', startX, startY, x, y);
}
