import { Config } from '../config';
import { Datas } from './Datas';

/** How much has gathered in the reward box: the first item counts. */
export const boxCount = () => Datas.exerciseInfo.GainItemCount[0]?.val ?? 0;

/** How much the box holds at the role's level. */
export function boxCapacity() {
  const { RoleExp } = Config.Data;
  return (Config.getRoleExp(Datas.role.base.level) ?? RoleExp.at(-1)!).propNumWeightLimit[3];
}
