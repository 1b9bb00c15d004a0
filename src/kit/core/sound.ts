/** How the kit plays the sounds that layouts name; the launch puts the game's player in. */
export const sounds = {
  /** An empty name stands for the usual click. */
  play: (_name: string) => {},
};

export const playSound = (name: string) => sounds.play(name);
