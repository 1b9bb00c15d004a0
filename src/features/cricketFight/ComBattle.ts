import type { UI_ComBattle } from '../../ui/views/CuZhi';

export class ComBattle {
  constructor(readonly ui: UI_ComBattle) {}
}
