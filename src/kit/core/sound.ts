/** How the kit plays the sounds that layouts name; the launch puts the game's player in. */
export const sounds = {
  /** Without a name: the usual click. */
  play: (_name?: string) => {},
};
