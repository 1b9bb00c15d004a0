import type { BaseRoleDTO, GangBaseDTO, TongRenXiangTeamInfoDTO } from '../proto';

/** Methods that others call on screens which are not built yet. Those of finished screens come from their classes. */
export interface Coming {
  PanelShiWangWarInfo: { setGuilds(guilds: GangBaseDTO[]): void };
  PanelTongRenAnnouncement: { panel: { body: { c_tab_to_award(): void } }; updateRedPoint(): void };
  PanelTongRenApplyOr: { updateView(roles: readonly BaseRoleDTO[]): void };
  PanelTongRenFight: {
    updateView_2(): void;
    updateView_fight(): void;
    updateScore(): void;
    updatePowerChange(): void;
    updateRedPoint(): void;
  };
  PanelTongRenHint: { setOldAndNewNum(before: number, now: number): void };
  PanelTongRenMain: { updateRedPoint(): void };
  PanelTongRenTeam: {
    updateView(teams: readonly TongRenXiangTeamInfoDTO[]): void;
    updateApplyStatus(teamId: number): void;
  };
  PanelTongRenTeamInfo: {
    setIsMineTeam(isMine: boolean, rank: number, tongRenLing?: unknown): void;
    updateView(team?: TongRenXiangTeamInfoDTO): void;
    updateRedPoint(): void;
  };
  PanelTongRenTeamWindows: { updateView(team?: TongRenXiangTeamInfoDTO): void };
}
