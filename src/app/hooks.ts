import { log } from '../engine';

/**
 * What the frame asks of player state, tables and shared dialogs. `main.ts` puts the answers in; until then these hold.
 */
export const hooks = {
  /** A short notice to the player. */
  tell: (text: string) => log.warn(text),
  /** A question: title, content, first and, if there is a choice, second button. Closing it counts as the last one. */
  ask: ([, content]: readonly string[], _onYes: () => void, _onNo?: () => void): void => log.warn(content),
  /** Id of the role in use, as text. */
  roleId: () => '',
  /** Id of the role's server area; 0 before a role is in use. */
  areaId: () => 0,
  language: () => 'zh',
  musicOn: () => true,
  soundOn: () => true,
  /** File name of a sound by its key in the table `Sound`. */
  soundFile: (_key: string): string | undefined => undefined,
  /** Picture name of a row of the table `CharacterHead`. */
  headName: (_headId: number): string | undefined => undefined,
};
