/*
 * Composes the longer pieces as chains of calls on a `Piece`, each laying notes, beats or wind on
 * one shared stereo tape. Places and lengths are written in beats and become seconds through
 * `beat`; degrees become frequencies through `pitch`, and a player turns them into samples. Layers
 * add up, so they may overlap freely, but `done` has to come last, because it adds the echo and
 * rescales the whole tape in place.
 */
import { ANVIL, air, BELL, drum, flute, GONG, metal, string } from './instruments.ts';
import { dice, Tape, type Wave } from './tape.ts';

/** Five tones of a dark mode on D; 5 is the D an octave higher, -5 one lower. */
const TONES = [146.83, 174.61, 196, 220, 261.63];
/**
 * The double remainder keeps the index within 0 to 4 for negative degrees too, and the floor picks
 * the octave. Degree 7 gives 196 * 2 = 392 Hz; degree -3 also lands on 196, but one octave down,
 * at 98.
 */
const pitch = (degree: number) => TONES[((degree % 5) + 5) % 5] * 2 ** Math.floor(degree / 5);

/**
 * `seconds` is the written length of the note; each player decides how far the sound outlasts it
 * or falls short.
 */
type Player = (degree: number, seconds: number, seed: number) => Wave;
/**
 * Strings ring 1.6 s into the notes that follow. A seed divisible by 3 starts the note about 3%
 * sharp and lets it settle, so only some notes slide.
 */
const silk: Player = (degree, seconds, seed) =>
  string(pitch(degree), seconds + 1.6, { bright: 0.34, seed, bend: seed % 3 ? 0 : -0.03 });
const lute: Player = (degree, seconds, seed) => string(pitch(degree), seconds + 0.5, { bright: 0.62, seed });
/**
 * Stops just short of the next note, as for a breath; odd seeds slide up from 4% below.
 */
const bamboo: Player = (degree, seconds, seed) =>
  flute(pitch(degree), seconds * 0.96, { seed, bend: seed % 2 ? -0.04 : 0 });

/** A piece of music: a tape with a beat. Every piece begins and ends in quiet, so no seam is heard when it comes round. */
class Piece {
  readonly tape: Tape;
  /**
   * Melody and rhythm draw from these dice in the order of the calls, so adding a note or moving a
   * call shifts the timing and loudness of what comes later in the same piece, but not in others.
   */
  private readonly roll = dice(11);

  constructor(
    readonly beat: number,
    readonly beats: number,
  ) {
    // The extra 2.5 s let the last notes ring. The closing fade of 2.2 s thus begins 0.3 s after
    // the last beat.
    this.tape = new Tape(beat * beats + 2.5);
  }

  /** "5 2, 7 1, - 1": a degree and how many beats it lasts; "-" rests. */
  melody(from: number, player: Player, line: string, volume: number, side = 0, room = 0.3) {
    let at = from;
    for (const note of line.split(',')) {
      // Without trim, " 3 2" would split into an empty degree and a length of 3.
      const [degree, beats = '1'] = note.trim().split(' ');
      const length = Number(beats);
      if (degree !== '-') {
        // Up to 14 ms late, added to the sound alone and not to `at`, so the delays never pile up.
        const late = this.roll(0, 0.014);
        // The seed comes from the beat, so the same degree sounds a little different elsewhere in
        // the line.
        const sound = player(Number(degree), length * this.beat, Math.round(at * 7) + 1);
        this.tape.lay(sound, at * this.beat + late, volume * this.roll(0.86, 1.08), side, room);
      }
      at += length;
    }
    return this;
  }

  /** One letter for each part of a beat; letters that no sound stands for are rests. */
  rhythm(
    from: number,
    bars: number,
    pattern: string,
    sounds: Record<string, Wave>,
    volume: number,
    parts = 2,
    side = 0,
  ) {
    for (let bar = 0; bar < bars; bar++)
      [...pattern].forEach((letter, i) => {
        // With two parts to a beat, 16 letters fill 8 beats: letter 8 of the second bar falls on
        // beat (16 + 8) / 2 = 12.
        const at = from + (bar * pattern.length + i) / parts;
        // Strokes at or past the last beat are dropped, so a pattern may overrun the piece. Rests
        // draw no dice.
        if (sounds[letter] && at < this.beats)
          this.tape.lay(sounds[letter], at * this.beat, volume * this.roll(0.82, 1.05), side, 0.22);
      });
    return this;
  }

  /** Wind over the mountains, coming and going. */
  wind(volume: number, seed = 3) {
    const { seconds } = this.tape;
    // The half sine spans the whole tape and is zero at both ends; the second factor breathes
    // between 0.2 and 1.
    const swell = (t: number) => Math.sin((Math.PI * t) / seconds) * (0.6 + 0.4 * Math.sin(t * 0.5));
    this.tape.lay(
      air(seconds, (t) => 330 + 150 * Math.sin(t * 0.37), swell, { sharp: 0.9, seed }),
      0,
      volume,
      -0.3,
      0,
    );
    // A second layer with its own seed and pace, on the other side, keeps the two from moving as
    // one.
    this.tape.lay(
      air(seconds, (t) => 420 + 170 * Math.sin(t * 0.29 + 2), swell, { sharp: 0.9, seed: seed + 1 }),
      0,
      volume,
      0.4,
      0,
    );
    return this;
  }

  done(loudest: number, hall = 0.8) {
    // Echo goes first, so that the peak measured by `finish` includes it and the result stays
    // within `loudest`.
    this.tape.echo(hall).finish(loudest, 0.3, 2.2);
    return this.tape;
  }
}

/**
 * These are rendered once, on import, and shared by the pieces; that works because `lay` only
 * reads them.
 */
const low = drum(62, 0.9, { snap: 0.15, seed: 2 });
const big = drum(70, 0.6, { snap: 0.6, seed: 3 });
const small = drum(128, 0.22, { snap: 0.8, seed: 4 });
const rim = drum(420, 0.06, { snap: 1.4, seed: 5 });
const far = metal(590, 1.8, ANVIL, { hard: 0.6, seed: 4 });
const gong = metal(118, 3.4, GONG, { hard: 0.8, seed: 6 });
const bell = metal(440, 3.2, BELL, { hard: 0.6, seed: 2 });

/** Pieces by file name. */
export const music: Record<string, () => Tape> = {
  /** The forge at night: silk strings, a flute over the valley, now and then a far hammer. */
  home: () =>
    new Piece(0.92, 60)
      .wind(0.1)
      .melody(1, silk, '-5 4, 3 2, 4 1, 5 3, - 2, 3 1, 2 1, 0 4', 0.5, -0.2)
      .melody(19, silk, '-5 2, 5 1, 7 1, 6 3, 5 1, 3 2, 4 1, 2 1, 3 4', 0.48, -0.2)
      .melody(36, silk, '-3 2, 2 1, 3 1, 5 2, 4 1, 3 1, 2 3, 0 1, -5 4', 0.5, -0.2)
      .melody(8, bamboo, '- 2, 8 3, 7 1, 5 4', 0.1, 0.4, 0.6)
      .melody(24, bamboo, '10 2, 9 1, 8 1, 7 3, 5 1, 7 4', 0.11, 0.4, 0.6)
      .melody(42, bamboo, '8 3, 7 1, 5 2, 3 2, 5 5', 0.1, 0.4, 0.6)
      .rhythm(16, 2, 'd...............................................', { d: low }, 0.3, 2)
      .rhythm(18, 1, 'a...a...........................................a...a...', { a: far }, 0.035, 2, 0.5)
      .done(0.42, 0.9),

  /** Practice in the yard: a steady drum under a climbing figure. */
  exercise: () =>
    new Piece(0.56, 64)
      .rhythm(0, 7, 'b.......s...b.s.', { b: big, s: small }, 0.42)
      .rhythm(16, 5, '....r.r.....r...', { r: rim }, 0.14, 2, 0.4)
      .melody(0, lute, '0,3,5,3,2,5,7,5,0,3,5,7,8 2,7,5', 0.3, -0.25)
      .melody(16, lute, '0,3,5,3,2,5,7,5,3,5,7,8,10 2,8,7', 0.32, -0.25)
      .melody(32, lute, '-1,2,4,2,0,3,5,3,2,5,7,5,3 2,5,7', 0.32, -0.25)
      .melody(48, lute, '0,3,5,3,2,5,3,2,0 4', 0.3, -0.25)
      .melody(17, bamboo, '- 1, 10 3, 8 1, 7 2, 8 2, 5 4', 0.11, 0.35, 0.5)
      .melody(33, bamboo, '7 3, 5 1, 7 2, 8 2, 10 3, 8 1, 7 3', 0.11, 0.35, 0.5)
      .rhythm(0, 1, 'g', { g: gong }, 0.12)
      .done(0.44, 0.6),

  /** Breath and stillness: bells and one long flute. */
  meditate: () =>
    new Piece(1.1, 34)
      .wind(0.09, 8)
      .rhythm(0, 2, 'b...............................', { b: bell }, 0.16)
      .melody(2, bamboo, '5 4, 7 2, 8 4, 7 1, 5 1, 3 5', 0.14, 0.1, 0.7)
      .melody(20, bamboo, '3 3, 5 2, 7 3, 5 1, 3 4', 0.13, 0.1, 0.7)
      .melody(1, silk, '-5 6, -2 6, -5 6, -3 6, -5 6', 0.4, -0.3)
      .done(0.36, 0.95),

  /** A duel: drums that drive, a lute that runs. */
  fight: () =>
    new Piece(0.268, 120)
      .rhythm(0, 1, 'g', { g: gong }, 0.3)
      .rhythm(0, 14, 'b..sb.s.b.bsb.ss', { b: big, s: small }, 0.5)
      .rhythm(32, 5, 'r.rrr.r.r.rrr.rr', { r: rim }, 0.12, 2, 0.5)
      .melody(16, lute, '5,5,8,5,7,5,3,5,5,5,8,10,8,7,5,3', 0.34, -0.3)
      .melody(32, lute, '5,5,8,5,7,5,3,5,2,3,5,7,8,7,5 2', 0.34, -0.3)
      .melody(48, lute, '10,10,8,10,12,10,8,7,8,8,7,8,10,8,7,5', 0.32, -0.3)
      .melody(64, lute, '10,10,8,10,12,10,8,7,5,7,8,7,5,3,5 2', 0.32, -0.3)
      .melody(80, lute, '5,5,8,5,7,5,3,5,5,5,8,10,8,7,5,3', 0.34, -0.3)
      .melody(96, lute, '0,3,5,3,0,3,5,7,5 4', 0.34, -0.3)
      .melody(48, bamboo, '10 6, 8 2, 7 6, 8 2, 10 8, 12 4, 10 4', 0.12, 0.35, 0.4)
      .melody(16, silk, '-5 8, -5 8, -3 8, -5 8, -2 8, -2 8, -3 8, -3 8, -5 8, -5 8, -5 8', 0.5, 0.1, 0.1)
      .done(0.5, 0.5),

  /** A great opponent: slower, lower, with the gong. */
  boss: () =>
    new Piece(0.36, 80)
      .rhythm(0, 5, 'g...............................', { g: gong }, 0.3)
      .rhythm(0, 9, 'b...b.s.b...bss.', { b: big, s: small }, 0.6)
      .rhythm(0, 9, 'd.......d.......', { d: low }, 0.6)
      .melody(8, silk, '-5 4, -4 4, -5 4, -3 4, -5 4, -4 4, -2 4, -3 4, -5 4, -4 4, -5 4, -3 4, -5 8', 0.6, -0.1, 0.2)
      .melody(24, lute, '0,0,1,0,3,0,1,0,0,0,1,3,4,3,1 2', 0.3, -0.35)
      .melody(40, lute, '5,5,6,5,8,5,6,5,3,3,4,3,1,1,0 2', 0.3, -0.35)
      .melody(40, bamboo, '5 6, 6 2, 5 4, 3 4, 5 8', 0.13, 0.35, 0.6)
      .done(0.5, 0.75),

  /** At the board: few notes, a stone set down. */
  board: () =>
    new Piece(0.8, 44)
      .wind(0.05, 5)
      .melody(1, silk, '3 2, 5 1, 7 3, - 2, 8 1, 7 1, 5 4', 0.44, -0.25)
      .melody(16, silk, '5 2, 3 1, 2 1, 3 4, 0 2, 2 1, 3 3', 0.44, -0.25)
      .melody(31, silk, '7 2, 5 1, 3 1, 5 2, 2 1, 0 4', 0.44, -0.25)
      .melody(3, silk, '-5 8, -3 8, -5 8, -2 6, -5 6', 0.36, 0.3)
      .rhythm(5, 3, 'r.........r.................', { r: rim }, 0.1, 2, 0.3)
      .done(0.38, 0.7),

  /** Cricket fights: quick fingers and a small drum. */
  cricket: () =>
    new Piece(0.3, 96)
      .rhythm(0, 11, 's.r.s.rrs.r.srr.', { s: small, r: rim }, 0.24)
      .melody(0, lute, '5,7,8,7,5,3,5 2,5,7,8,10,8 2,7 2', 0.34, -0.3)
      .melody(16, lute, '10,8,7,8,10,12,10 2,8,7,5,7,5 2,3 2', 0.34, -0.3)
      .melody(32, lute, '3,5,7,5,3,2,3 2,5,7,8,7,5 4', 0.34, -0.3)
      .melody(48, lute, '5,7,8,7,5,3,5 2,5,7,8,10,8 2,7 2', 0.34, -0.3)
      .melody(64, lute, '10,8,7,8,10,12,10 2,8,7,5,3,5 4', 0.34, -0.3)
      .melody(0, silk, '-5 8, -5 8, -2 8, -3 8, -5 8, -5 8, -5 8, -3 8, -2 8, -3 8, -5 8', 0.36, 0.25)
      .melody(34, bamboo, '8 4, 7 2, 5 4, - 4', 0.1, 0.3, 0.4)
      .done(0.42, 0.45),
};
