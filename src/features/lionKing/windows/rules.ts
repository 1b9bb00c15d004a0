import { LongTools } from '../../../app';
import { Config } from '../../../config';
import { DataItem, Datas } from '../../../data';
import { ProtoData } from '../../../proto';

export const stageNow = () => Datas.allData.lionKingServerInfo?.stage ?? 0;
/** The last preparation, when guesses can still change; the last fight; the rewards. */
export const stages = { guess: 6, last: 7, rewards: 8 } as const;

export const member = () => Datas.allData.lionKingUserInfo ?? {};
export const lion = () => Datas.lionKingGangInfo ?? {};
export const constant = (id: number) => Config.getLionKingConst(id) ?? { value: 0, value1: [], value2: [] };

/** Price of the next ordinary donation; none is left: undefined. */
export const nextDonation = () => constant(10).value2[member().donateNum ?? 0] as readonly number[] | undefined;
/** Who holds so many threads may give any number of them. */
export const threads = () => constant(13).value1;
export const hasThreads = () => DataItem.getItemCountNum(threads()[0]) >= threads()[1];

/** What a throw on the present board costs; a board without a row has none. */
export const throwPrice = () => Config.getLionKingHydrangea(member().hydrangeaId ?? 0)?.use;

const guesses = () => (member().guessingGangId ?? []).map((id) => LongTools.toNumber(id));

/** Prizes that wait for the player and for his guild. Whoever has looked at the list knows whether he has a place there. */
export function prizes() {
  const { gangId, personStatus, gangStatus } = member();
  const isOpen = stageNow() === stages.rewards && LongTools.toNumber(gangId) > 0;
  const list = ProtoData.instance.lionKingPersonRank;
  return { player: isOpen && !personStatus && (!list || !!list.myRank?.rank), guild: isOpen && !gangStatus };
}

export const dots = {
  donate: () => stageNow() > 1 && stageNow() < stages.rewards && (!!nextDonation() || hasThreads()),
  assist: () =>
    Config.Data.LionKingAssist.some(
      ({ id, toNextNeed }) => (lion().payNum ?? 0) >= toNextNeed && !member().assistIds?.includes(id),
    ),
  guess: () => stageNow() === stages.rewards && !member().guessingStatus && guesses().some(Boolean),
  ball() {
    const [item, count] = throwPrice() ?? [];
    return !!item && DataItem.getItemCountNum(item) >= count!;
  },
  award: () => prizes().player || prizes().guild,
};
