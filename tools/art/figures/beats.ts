/** Moments that a fighter shares with what he meets and with the picture of his art, in seconds. Both are made to them. */

/** The blow of a parried attack and the guard begin together; so long after that the weapons meet. */
export const clash = 0.32;

/** An art from afar: he lets go at `release`, and it lands at `hit`. */
export const far = { release: 0.55, hit: 1 };

/** A close-range art: at `release` he has reached the other one, whom he strikes three times. */
export const near = { release: 0.34, hits: [0.58, 0.88, 1.32], end: 1.56 };

/** At home one blow stands alone, at a practice guard or before the player: so long after its beginning it lands. */
export const struck = 0.33;

/** Firecrackers burst at these moments, and the lions leap; all of it is over after `end`. */
export const crackers = { two: [0.3, 0.95], many: [0.3, 0.5, 0.7, 0.9, 1.1, 1.3], leaps: [0.3, 0.95], end: 1.8 };

/** How far a close-range art carries him, in units of the figure: from his place for arts to where plain blows are struck. */
export const reach = 100;
