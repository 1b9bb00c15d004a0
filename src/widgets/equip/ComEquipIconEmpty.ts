import { ComEquipIcon } from './ComEquipIcon';

/** The equipment icon without badge, level and marks. */
export class ComEquipIconEmpty extends ComEquipIcon {}
