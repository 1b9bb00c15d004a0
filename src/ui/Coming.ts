/** Methods that others call on screens which are not built yet. Those of finished screens come from their classes. */
export interface Coming {
  PanelBoXiAnnouncement: { updateTZLNum(): void };
  PanelBoXiFight: { update_redPoint(): void };
  PanelChessWarFight: { updateFightCount(count: number, nextReset?: unknown): void };
  PanelChessWarMain: { updateRedPointGift(): void };
}
