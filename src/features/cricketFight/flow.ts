type Done = () => void;

/** Calls after the first do nothing. */
export function once(fn: Done): Done {
  let isDone = false;
  return () => {
    if (isDone) return;
    isDone = true;
    fn();
  };
}

/** Begins all at once; `done` comes with the end of the last. */
export function together(works: readonly ((done: Done) => void)[], done: Done) {
  let open = works.length;
  for (const work of works) work(once(() => --open || done()));
}
