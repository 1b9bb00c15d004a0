import type { Int64Like } from '../../app';
import { Datas } from '../../data';
import { ProtoData, type RankDataDTO } from '../../proto';

/** The place of somebody, or of a guild or team; without a rank they are not listed. */
export interface Place {
  rank?: number;
  score?: Int64Like;
}

/** Everybody in order, with the player's own place. */
export interface Ranking<Entry> extends Place {
  entries?: Entry[];
}

/** Pages of the first three places; all others have "else". */
export const medals = ['top1', 'top2', 'top3'] as const;

/** In place of a rank. */
export const notListed = '未上榜';

/** The slots in which the server's rankings lie, by the mode that shows them. */
const slots = {
  cjg: 'cjgRank',
  ywt: 'arenaRank',
  zxl: 'pickStarRank',
  yxl: 'heroRank',
  openStage: 'stageRank',
  tongjiTJ: 'bountyRank',
  tongjiGR: 'bountyPersonFightRank',
  shouYe: 'zhaoShiInfo',
  moLi: 'moLiInfo',
  Yyq: 'yueYaSpringRank',
} as const;

/** In these a place without a score has 0. */
const atLeastZero = ['tongjiTJ', 'tongjiGR', 'Yyq'];

export function rankingOf(mode: keyof typeof slots): Ranking<RankDataDTO> {
  const reply: Place & { datas?: RankDataDTO[]; rankList?: RankDataDTO[] } = ProtoData.instance[slots[mode]] ?? {};
  const { rank, score = rank && atLeastZero.includes(mode) ? 0 : undefined } = reply;
  return { entries: reply.datas ?? reply.rankList, rank, score };
}

/** For lists that do not tell the player's place: he finds himself among the others. */
export function withOwnPlace(entries: RankDataDTO[] = []) {
  return withPlace(
    entries,
    entries.find(({ id }) => id === Datas.role.base.id),
  );
}

export function withPlace<Entry>(entries?: Entry[], own?: Place | null): Ranking<Entry> {
  return { entries, rank: own?.rank, score: own?.score };
}
