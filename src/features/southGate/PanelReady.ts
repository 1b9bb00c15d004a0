import { toast } from '../../app';
import { Config } from '../../config';
import { Datas } from '../../data';
import { atWork, type KitEvent, type KitObject, type List, root } from '../../kit';
import { ask } from '../../net';
import { BasePanel, openPanel } from '../../ui';
import { UI_ComPet, type UI_PanelReady } from '../../ui/views/CuZhi';

/** A place on the screen. */
type Point = Pick<KitEvent, 'x' | 'y'>;

/** Each contest has a line-up of its own, which the server keeps. */
const contests = {
  NanMen: {
    lineup: () => Datas.allData.cricketArrayingList?.arrayingList,
    request: 'cricketSouthGateArraying',
  },
  BoXi: {
    lineup: () => Datas.allData.cricketGamblingPlayerInfo?.cricketArrayingList?.arrayingList,
    request: 'cricketGamblingArraying',
  },
} as const;

/** A jar floats so far above the finger that one sees it. */
const lift = 50;
/** A finger that goes up so far, and less than that to the side, takes a jar out of the tray. */
const pull = 10;
const sway = 20;

/**
 * The player's line-up for a contest: `openPanel('PanelReady', (lineup) => lineup.setReadyForType('BoXi'))`. Crickets are drawn from
 * the tray onto one of three places, from place to place, and back.
 */
export class PanelReady extends BasePanel<UI_PanelReady> {
  private type: keyof typeof contests = 'NanMen';
  private start: Point = { x: 0, y: 0 };
  /** The jar at the finger, and the place that it comes from; 0 is the tray. */
  private held?: { jar: UI_ComPet; cricket: number; from: number };

  private get places() {
    const { comReady1, comReady2, comReady3 } = this.panel;
    return [comReady1, comReady2, comReady3];
  }

  private get lineup() {
    return contests[this.type].lineup()?.filter(isKnown) ?? [];
  }

  protected override onInit() {
    const { list, btnBack, btnStart } = this.panel;
    this.addStageClick(btnBack, () => PanelReady.dispose());
    this.addStageClick(btnStart, () => {
      if (this.lineup.length) PanelReady.dispose();
      else toast(Config.Data.Lang.qiuXingMustOne);
    });
    this.addStageListItemClick(list, ({ data }) =>
      openPanel('PanelInfoWindows', (info) => info.setCricketID(data, this.crickets)),
    );
    this.addStageEvent(list, 'touchBegin', ({ x, y }: KitEvent) => (this.start = { x, y }));
    this.addStageEvent(list, 'touchMove', (event: KitEvent) => this.pullOut(event));
    this.places.forEach((place, i) => {
      this.addStageEvent(place, 'touchBegin', (event: KitEvent) => {
        if (place.c_blank_is_yes) this.hold(place.data, i + 1, event);
      });
    });
    this.addStageEvent(root, 'touchEnd', (event: KitEvent) => this.drop(event));
    this.addStageEvent(root, 'touchCancelled', () => this.letGo());
  }

  setReadyForType(type: keyof typeof contests) {
    this.type = type;
  }

  /** Those in the line-up first, then the best. */
  private get crickets() {
    const chosen = this.lineup.map(({ cricketId }) => cricketId);
    const ranksOf = ({ cricketId = 0, quality = 0, level = 0 }: (typeof Datas.allData.userCricketInfo)[number]) => [
      chosen.includes(cricketId) ? 1 : 0,
      quality,
      level,
      cricketId,
    ];
    return Datas.allData.userCricketInfo
      .filter(isKnown)
      .map((cricket) => ({ ...cricket, id: cricket.cricketId ?? 0, ranks: ranksOf(cricket) }))
      .sort((one, other) => other.ranks.map((rank, i) => rank - one.ranks[i]).find((ahead) => ahead) ?? 0);
  }

  override update() {
    const { list, empty } = this.panel;
    const { lineup, crickets } = this;
    this.places.forEach((place, i) => {
      const cricket = lineup.find(({ position }) => position === i + 1)?.cricketId;
      place.c_blank.page = cricket ? 'yes' : 'no';
      if (cricket) showJar(place, cricket);
    });
    list.itemRenderer = (i, jar) => {
      const cricket = crickets[i].cricketId!;
      showJar(jar, cricket);
      jar.c_ready.page = lineup.some(({ cricketId }) => cricketId === cricket) ? 'yes' : 'no';
    };
    list.numItems = crickets.length;
    empty.visible = !crickets.length;
  }

  protected override onHide() {
    super.onHide();
    this.letGo();
  }

  private pullOut(event: KitEvent) {
    const { x, y } = this.start;
    if (this.held || Math.abs(event.y - y) <= pull || Math.abs(event.x - x) >= sway) return;
    const jar = rowOf(event.initiator, this.panel.list);
    if (jar) this.hold(jar.data, 0, event);
  }

  private hold(cricket: number, from: number, { x, y }: KitEvent) {
    if (this.held) return;
    const jar = UI_ComPet.createInstance();
    showJar(jar, cricket);
    jar.c_name_to_no();
    jar.touchable = false;
    jar.setPivot(0.5, 0.5, true);
    this.panel.addChild(jar);
    const { x: left, y: top } = this.panel.toLocal({ x, y: y - lift });
    jar.setXY(left, top);
    root.startDrag(jar);
    this.held = { jar, cricket, from };
  }

  private letGo() {
    this.held?.jar.dispose();
    this.held = undefined;
  }

  private drop({ x, y }: KitEvent) {
    if (!this.held) return;
    const { cricket, from } = this.held;
    this.letGo();
    const centre = { x, y: y - lift };
    const { request } = contests[this.type];
    // Places are wider for who comes from the tray.
    const [width, height] = from ? [150, 160] : [200, 266];
    const to = this.places.findIndex((place) => isWithin(place, centre, width, height)) + 1;
    const isOff = from && isWithin(this.panel.list, centre);
    if (isOff ? this.lineup.length < 2 : !to || to === from) return;
    ask(request, cricket, isOff ? 0 : to).then(atWork(this.places[(isOff ? from : to) - 1]));
  }
}

/** The server may have crickets of which this version knows nothing. */
const isKnown = ({ cricketId = 0 }) => cricketId > 0 && !!Config.getCricket(cricketId);

function showJar(jar: UI_ComPet, cricket: number) {
  jar.data = cricket;
  jar.component.setData(cricket);
  jar.c_hint_to_no();
  jar.c_MultlUp_to_no();
  jar.c_optfor_to_no();
}

/** The row of a list that something stands in. */
function rowOf<Row extends KitObject>(object: KitObject, list: List) {
  let row: KitObject | null = object;
  while (row && row.parent !== list) row = row.parent;
  return row as Row | null;
}

function isWithin(
  object: KitObject,
  point: Point,
  width = Number.POSITIVE_INFINITY,
  height = Number.POSITIVE_INFINITY,
) {
  const { x, y } = object.toLocal(point);
  return x >= 0 && x < width && y >= 0 && y < height;
}
