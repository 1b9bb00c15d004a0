export type Load = (done: (error?: Error) => void) => void;

/** Starts all loads at the same time and calls `done` once: with the first error, or when all are complete. */
export function all(loads: readonly Load[], done: (error?: Error) => void) {
  let open = loads.length;
  if (!open) done();
  const loaded = (error?: Error) => {
    if (open <= 0) return;
    open = error ? 0 : open - 1;
    if (error || !open) done(error);
  };
  for (const load of loads) load(loaded);
}
