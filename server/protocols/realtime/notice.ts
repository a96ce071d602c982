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
export const createNotice = (changed: Path[], read: (path: Path) => Tree): Notice => {
  const known = new Map<string, Push | undefined>();

  const work = (path: Path): Push | undefined => {
    if (changed.some(top => isWithin(path, top))) return { kind: 'd', path, data: read(path) };
    const inside = changed.filter(written => isWithin(written, path));
    const [first] = inside;
    if (!first) return undefined;
    if (inside.length === 1) return { kind: 'd', path: first, data: read(first) };
    const data = Object.fromEntries(
      inside.map(written => [written.slice(path.length).join('/'), read(written)]),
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
