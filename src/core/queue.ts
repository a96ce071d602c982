/** Runs tasks one after the other; one that fails holds nobody up. */
export const createQueue = () => {
  let last: Promise<unknown> = Promise.resolve();
  return <T>(task: () => Promise<T>): Promise<T> => {
    const done = last.then(task, task);
    last = done;
    return done;
  };
};

interface Group<T> {
  items: T[];
  done: Promise<void>;
}

/**
 * For a job that costs much the same for one item as for many, as a write to a database: what comes for the same target
 * while it runs goes together into its next run. Ends when the run with the item has.
 */
export const createGroups = <Target extends object, T>(
  run: (target: Target, items: T[]) => Promise<void>,
) => {
  const targets = new WeakMap<Target, { inTurn: ReturnType<typeof createQueue>; next?: Group<T> }>();
  return (target: Target, item: T): Promise<void> => {
    const known = targets.get(target) ?? { inTurn: createQueue() };
    targets.set(target, known);
    if (!known.next) {
      const items: T[] = [];
      const start = () => {
        known.next = undefined;
        return run(target, items);
      };
      known.next = { items, done: known.inTurn(start) };
    }
    known.next.items.push(item);
    return known.next.done;
  };
};
