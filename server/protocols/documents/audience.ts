import type { Commit } from '../../store/documents';
import { type Condition, isArrayCondition, listCertain } from '../../store/documents/filter';
import { lastName, parentOf, type StoredDocument, valueOf } from '../../store/documents/query';
import type { Change } from '../../store/documents/write';
import type { Target } from './target';

/** Any collection, whatever its name. */
const ANYWHERE = '**';

/** Where all results of a target lie. */
const getPlaces = ({ paths, query }: Target) => {
  if (paths) return [...paths];
  if (!query?.collection) return [ANYWHERE];
  if (query.group) return [`**/${query.collection}`];
  return [`${query.parent}/${query.collection}/*`];
};

const getPlacesOf = (path: string) => {
  const collection = parentOf(path);
  const parent = parentOf(collection);
  return [path, `${parent}/${lastName(collection)}/*`, `**/${lastName(collection)}`, ANYWHERE];
};

/** A text that each result holds, such as the id of the one member whose campaigns are asked for. */
const findMark = ({ query }: Target): Condition | undefined => {
  const marks = listCertain(query?.filter).filter(
    ({ operator, value }) =>
      value.stringValue !== undefined && (operator === 'EQUAL' || operator === 'ARRAY_CONTAINS'),
  );
  return marks.find(isArrayCondition) ?? marks[0];
};

const readMarks = (mark: Condition, document: StoredDocument | undefined) => {
  const value = document && valueOf(document, mark.field);
  return (isArrayCondition(mark) ? value?.arrayValue?.values : [value])?.map(one => one?.stringValue) ?? [];
};

/** The targets of one place that ask for a text in the same field, or for none. */
interface Group<Listener> {
  mark?: Condition;
  byText: Map<string | undefined, Map<Target, Listener>>;
}

/**
 * Whom a commit may concern. Of all people few are in the campaign in which something happens: the others need not look at
 * it. Each target stands under what all of its results have in common.
 */
export const createAudience = <Listener>() => {
  const places = new Map<string, Map<string, Group<Listener>>>();

  const getEntries = (target: Target) => {
    const mark = findMark(target);
    const name = mark ? `${mark.operator} ${mark.field.text}` : '';
    return getPlaces(target).map(place => ({ place, name, mark, text: mark?.value.stringValue }));
  };

  const add = (target: Target, listener: Listener) => {
    for (const { place, name, mark, text } of getEntries(target)) {
      const groups = places.get(place) ?? new Map<string, Group<Listener>>();
      const group = groups.get(name) ?? { mark, byText: new Map() };
      const targets = group.byText.get(text) ?? new Map<Target, Listener>();
      places.set(place, groups.set(name, group));
      group.byText.set(text, targets.set(target, listener));
    }
  };

  const remove = (target: Target) => {
    for (const { place, name, text } of getEntries(target)) {
      const groups = places.get(place);
      const group = groups?.get(name);
      const targets = group?.byText.get(text);
      targets?.delete(target);
      if (!targets?.size) group?.byText.delete(text);
      if (!group?.byText.size) groups?.delete(name);
      if (!groups?.size) places.delete(place);
    }
  };

  const findFor = ({ path, before, after }: Change) =>
    getPlacesOf(path)
      .flatMap(place => [...(places.get(place)?.values() ?? [])])
      .flatMap(({ mark, byText }) => {
        const texts = mark ? [...readMarks(mark, before), ...readMarks(mark, after)] : [undefined];
        return texts.flatMap(text => [...(byText.get(text)?.values() ?? [])]);
      });

  let last: { commit: Commit; listeners: Set<Listener> } | undefined;
  /** Each listener asks for itself. */
  const concerns = (commit: Commit, listener: Listener) => {
    if (last?.commit !== commit) last = { commit, listeners: new Set(commit.changes.flatMap(findFor)) };
    return last.listeners.has(listener);
  };

  return { add, remove, concerns };
};
