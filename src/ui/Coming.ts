import type {
  GamerCricketDrawS2C,
  GamerCricketInfo,
  GamerCricketWashGrowthAttrS2C,
  GamerCricketWashRandomFeaturesS2C,
} from '../proto';

/** Methods that others call on screens which are not built yet. Those of finished screens come from their classes. */
export interface Coming {
  PanelBoXiAnnouncement: { updateTZLNum(): void };
  PanelBoXiFight: { update_redPoint(): void };
  PanelChessWarFight: { updateFightCount(count: number, nextReset?: unknown): void };
  PanelChessWarMain: { updateRedPointGift(): void };
  PanelCuZhiItemGat: { setData(crickets: GamerCricketInfo[]): void };
  PanelCuZhiMain: { getCuZhi_CallBack(drawn: GamerCricketDrawS2C): void };
  PanelLevelReset: { setNewData(offer: GamerCricketWashRandomFeaturesS2C): void };
  PanelPropertyReset: { setNewData(offer: GamerCricketWashGrowthAttrS2C): void };
}
