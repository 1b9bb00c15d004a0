/** How much of the free space lies before what is aligned like this. */
export const shares = { left: 0, top: 0, center: 0.5, middle: 0.5, right: 1, bottom: 1 };
