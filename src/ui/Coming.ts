import type { GangBaseDTO } from '../proto';

/** Methods that others call on screens which are not built yet. Those of finished screens come from their classes. */
export interface Coming {
  PanelShiWangWarInfo: { setGuilds(guilds: GangBaseDTO[]): void };
}
