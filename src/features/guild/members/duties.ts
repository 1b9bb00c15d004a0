import { LongTools } from '../../../app';
import { encodeGangDutyType, type GangDutyType, type GangRoleInfo, ProtoData } from '../../../proto';

/** What the duties are called. */
export const duties: Readonly<Record<GangDutyType, string>> = {
  Nil: '成员',
  GT_None: '成员',
  GT_Elite: '精英',
  GT_Assistant: '副帮主',
  GT_Master: '帮主',
};

export const dutyOf = ({ ganginfo }: GangRoleInfo): GangDutyType => ganginfo?.type ?? 'GT_None';

const power = ({ data }: GangRoleInfo) => LongTools.toNumber(data?.power);

/** By duty and then by power. */
export const inOrder = (roles: readonly GangRoleInfo[] = []) =>
  [...roles].sort((a, b) => encodeGangDutyType[dutyOf(b)] - encodeGangDutyType[dutyOf(a)] || power(b) - power(a));

/** Everybody in the guild as the server told it last. */
export const members = () => inOrder(ProtoData.instance.gangRoles?.roles);

/** Pages of rows that show a duty. */
export const ranks = { GT_Master: '1', GT_Assistant: '2', GT_Elite: '3', GT_None: '4', Nil: '4' } as const;
