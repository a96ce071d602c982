import type { NodeChange } from '../../store/realtime';
import type { Path, Tree } from '../../store/tree';

/** `d` replaces the value at the path, `m` merges the data there; its keys are paths. */
interface Push {
  kind: 'd' | 'm';
  path: Path;
  data: Tree;
}

export interface Notice {
  /** What a listener at the path is told, if anything: always one push, so that it fires once. */
  for: (path: Path) => Push | undefined;
}

const isWithin = (path: Path, top: Path) =>
  path.length >= top.length && top.every((key, i) => path[i] === key);

/** Many listeners share a path, so each push is worked out once. */
export const createNotice = (changes: NodeChange[], read: (path: Path) => Tree): Notice => {
  const known = new Map<string, Push | undefined>();

  const work = (path: Path): Push | undefined => {
    if (changes.some(change => isWithin(path, change.path))) return { kind: 'd', path, data: read(path) };
    const inside = changes.filter(change => isWithin(change.path, path));
    const [first] = inside;
    if (!first) return undefined;
    if (inside.length === 1) return { kind: 'd', path: first.path, data: read(first.path) };
    const data = Object.fromEntries(
      inside.map(change => [change.path.slice(path.length).join('/'), read(change.path)]),
    );
    return { kind: 'm', path, data };
  };

  return {
    for: path => {
      const key = path.join('/');
      if (!known.has(key)) known.set(key, work(path));
      return known.get(key);
    },
  };
};
