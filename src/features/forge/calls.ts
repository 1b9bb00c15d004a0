import { DataEquip } from '../../data';
import { ForgeHandlerData, ForgeState } from './auto/ForgeHandlerData';

/** The forge desk can be raised by a level. */
export const canUpgrade = () => DataEquip.canForgeUpgrade();

/** The smith forges by himself. */
export const isForging = () => ForgeHandlerData.instance.nowState !== ForgeState.Stop;

/** The smith is about to say that there is no room for another piece. */
export const willReportFull = () => ForgeHandlerData.instance.isOn && DataEquip.equipBagEmptyPosNum < 1;
