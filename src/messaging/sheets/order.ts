/** What leads where, by name. */
export type Links = ReadonlyMap<string, ReadonlySet<string>>;

/** What can be reached and was not seen before, each behind what it leads to. A chain may be too long for recursion. */
const follow = (start: string, links: Links, seen: Set<string>) => {
  const reached = new Set<string>();
  const path = seen.has(start) ? [] : [start];
  for (let name = path.at(-1); name !== undefined; name = path.at(-1)) {
    if (seen.has(name)) {
      reached.add(name);
      path.pop();
    } else {
      seen.add(name);
      for (const next of links.get(name) ?? []) if (!seen.has(next)) path.push(next);
    }
  }
  return [...reached];
};

const turnRound = (links: Links): Links => {
  const turned = new Map([...links.keys()].map(name => [name, new Set<string>()]));
  for (const [name, others] of links) for (const other of others) turned.get(other)?.add(name);
  return turned;
};

/** All names, each behind those that it reads; in a circle, which stands together, as far as that goes. */
export const sortByReads = (reads: Links) => {
  const seen = new Set<string>();
  const order = [...reads.keys()].flatMap(name => follow(name, reads, seen));
  const readers = turnRound(reads);
  const grouped = new Set<string>();
  // Begun with what nothing left is read by, the way back reaches only those of the same circle.
  const groups = order.reverse().map(name => follow(name, readers, grouped).reverse());
  return groups.filter(group => group.length).reverse();
};
