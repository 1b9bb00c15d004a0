import { hooks } from '../app';
import { Config } from '../config';
import { ConfigTools } from '../data';
import type { KitObject } from '../kit';
import type { RewardDTO } from '../proto';
import { type PanelKey, PanelManager, PanelNames } from '../ui';

/** What guides wait for. Values: a screen's key; for the breakthrough 0 for its button, 1 to 3 for its tasks. */
export type GuideEvent =
  | 'clickExerciseLimit'
  | 'clickFightStartRealmLess'
  | 'failedPanelGo'
  | 'fightWinClose'
  | 'mainTaskBtn'
  | 'pageOpenElseWay'
  | 'realmTask'
  | 'storeYLMax';

/** What the shared widgets ask of features above them; each feature puts its function in when it registers. */
export const services = {
  /** The card of the kungfu that a chip belongs to, below what was tapped. */
  showKungfuByChip: (_anchor: KitObject, _chipId: number) => {},
  /** What the arts in a place of a fighter do: his arts as [place, art, level], above what was tapped. */
  showSkills: (_anchor: KitObject, arts: readonly (readonly number[])[], place: number) => {
    const [, id, gfLv] = arts.find(([at]) => at === place) ?? [];
    const { name = '', desc = '' } = Config.getKungFuEffect(Config.getKungFu(id ?? 0)?.skillId1 ?? 0) ?? {};
    hooks.tell(`${name}：${ConfigTools.countKungfuDescFormula(desc, { gfLv })}`);
  },
  /** The player sees a screen that did not open just now. True if the guide has something to say to that. */
  guideAt: (_screen: PanelKey): boolean => false,
  /** The player did or met something that guides begin with. True if one does. */
  guideOn: (_event: GuideEvent, _value?: unknown): boolean => false,
  /** A guide runs that the player must follow, unlike one that only points. */
  isGuideStrict: () => false,
  /** Leads the player to where an item comes from, by the code of the source. */
  guideToSource: (_code: string) => {},
  /** What is being said: asks for the newest, then shows it. */
  openChat: () => PanelManager.open(PanelNames.PanelChat),
  /** Shows rewards that come by the way, and takes them off again by itself. */
  showPassingRewards: (_rewards: RewardDTO[]) => {},
  /** The forge desk can be raised by a level. */
  canForgeUpgrade: () => false,
  /** What keeps something shut, as a text; empty when all conditions hold. */
  getLimitInfo: (_conditions: readonly (readonly number[])[]) => '',
  /** Buys a row of `payment`. */
  buyProduct: (_paymentId: number, _productId: string) => PanelManager.open(PanelNames.PanelActPayNormal),
  /** The player has lost a battle: there may be a pack to offer. */
  offerAfterDefeat: () => {},
  /** The player lacks an item: there may be a pack to offer. */
  useItemsLess: (_itemId: number) => {},
};

type Methods = Record<string, (...data: unknown[]) => void>;

/** Opens a screen of any feature and hands it its data: `openWith(PanelNames.PanelContents, 'setData', id, count)`. */
export const openWith = (key: PanelKey, method: string, ...data: unknown[]) =>
  PanelManager.open(key, (panel) => (panel as unknown as Methods)[method](...data));
