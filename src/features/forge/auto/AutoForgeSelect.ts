/*
 * Picks the forged pieces that the settings reject and asks the server to sell them in one
 * request. Quality is judged first, then strength against the worn piece, then the wanted
 * properties. With nothing to sell the step is complete at once; otherwise the state stays
 * AutoSellIng while the answer is due.
 */
import { BaseHandler } from '../../../app';
import { Config } from '../../../config';
import { type AutoForge, Count, DataEquip, Datas, GameSeting } from '../../../data';
import { ask } from '../../../net';
import type { EquipDTO, PropType } from '../../../proto';
import { ForgeHandlerData, ForgeState } from './ForgeHandlerData';
import { lowestQuality } from './quality';

/** Origin of what was forged; gifts and rewards are never sold unasked. */
const forged = 2;

const wornInPlaceOf = ({ tplId = 0 }: EquipDTO) => DataEquip.getEquipByPart(Config.getEquip(tplId)?.part ?? 0);

/** Sells what the player does not want to see. */
export class AutoForgeSelect extends BaseHandler {
  /** Wearing the piece would make the player no weaker. */
  static checkEquipPowIsUpNew(piece: EquipDTO) {
    const worn = wornInPlaceOf(piece);
    return !worn || Count.countEquipPowDiff(piece, worn) >= 0;
  }

  override run() {
    const data = ForgeHandlerData.instance;
    data.nowState = ForgeState.AutoSellIng;
    const settings = GameSeting.autoForgeData;
    const bad = Datas.allData.equips.filter(
      (piece) => !piece.group && piece.source === forged && !isWanted(piece, settings),
    );
    const ids = bad.map(({ id }) => id!);
    // waitFor notes the present state, so AutoSellIng has to be set before: a refusal that finds
    // another state is not tried again.
    if (ids.length) data.waitFor(ask('sellEquips', ids));
    else data.nowState = ForgeState.AutoSellComplete;
  }
}

function isWanted(piece: EquipDTO, settings: AutoForge) {
  if ((piece.rank ?? 0) < lowestQuality(settings)) return false;
  if (settings.needEquipPowUp && !isStronger(piece)) return false;
  const { property1, property1AtkProp, property1DeAtkProp, property2, property2AtkProp, property2DeAtkProp } = settings;
  if (!property1 && !property2) return true;
  return (
    (property1 && hasProperties(piece, property1AtkProp, property1DeAtkProp)) ||
    (property2 && hasProperties(piece, property2AtkProp, property2DeAtkProp))
  );
}

function isStronger(piece: EquipDTO) {
  const worn = wornInPlaceOf(piece);
  // Equal is not enough here: a difference of 0 fails, though checkEquipPowIsUpNew accepts it.
  // With nothing worn in that place the piece passes.
  return !worn || Count.countEquipPowDiff(piece, worn) > 0;
}

function hasProperties({ props = [] }: EquipDTO, ...wanted: PropType[]) {
  // A property left unset or 'P_None' asks for nothing, yet a piece without properties fails even
  // then.
  const has = (type: PropType) => !type || type === 'P_None' || props.some((each) => each.type === type);
  return props.length > 0 && wanted.every(has);
}
