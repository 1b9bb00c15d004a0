import { LongTools } from '../../../app';
import { encodeGangDutyType, type GangDutyType, type GangRoleInfo, ProtoData } from '../../../proto';

/** What the duties are called. */
export const duties: Readonly<Record<GangDutyType, string>> = {
  Nil: '帮众',
  GT_None: '帮众',
  GT_Elite: '精英',
  GT_Assistant: '副手',
  GT_Master: '帮主',
};

export const dutyOf = ({ ganginfo }: GangRoleInfo): GangDutyType => ganginfo?.type ?? 'GT_None';

const power = ({ data }: GangRoleInfo) => LongTools.toNumber(data?.power);

/** Everybody in the guild as the server told it last, by duty and then by power. */
export const members = () =>
  [...(ProtoData.instance.gangRoles?.roles ?? [])].sort(
    (a, b) => encodeGangDutyType[dutyOf(b)] - encodeGangDutyType[dutyOf(a)] || power(b) - power(a),
  );
