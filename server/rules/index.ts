/*
 * Turns the table of access rules into yes or no for each read, query and write. A call looks up
 * the rule for its path, gathers the facts about caller and target, and lets the conditions
 * decide. Without a matching rule, or for a caller who is missing or a stranger, the answer is no.
 * A document path leads to one rule, whereas a node path can match several at different depths,
 * and one that agrees is enough.
 */
import type { Data } from '../operations/cloud';
import { collectionsOf, templatePath } from '../operations/paths';
import { sizeOf } from '../operations/records';
import { createConditions, type Facts, type Stored } from './conditions';
import type { Caller, DocumentQuery, DocumentWrite, Guard } from './guard';
import { keepsLockedEntries } from './lockedEntries';
import { fits, type Shape, shapeBelow } from './shapes';
import { DOCUMENT_RULES, type DocumentRule, NODE_RULES, type NodeRule } from './table';

/** Decides by the table of access rules. */
export const createGuard = (stored: Stored): Guard => {
  const { holds, isBanned, mayEditLockedEntries } = createConditions(stored);

  // For reads a ban counts only where the rule says so; updates of documents check it each time.
  const mayRead = ({ read, notBanned }: DocumentRule, facts: Facts) =>
    holds(read, facts) && !(notBanned && isBanned(facts.uid));

  const mayUpdate = (update: DocumentRule['update'], write: DocumentWrite, facts: Facts) => {
    const { before, after } = write;
    // Creating has no `before` and removing has no `after`, so both are refused here. An update
    // must also have the server stamp `_savedAt`.
    if (!update || !before || !after || !write.stamped.includes('_savedAt')) return false;
    const { by, fields, author, keepsLockedEntries: keepsLocked, largest } = update;
    // Only the first key of a dotted path is looked up: `sheet.notes` needs `sheet` among the
    // rule's fields. `Object.hasOwn` keeps inherited names such as `constructor` from passing.
    if (!write.fields.every(field => Object.hasOwn(fields, field.split('.')[0] ?? ''))) return false;
    if (isBanned(facts.uid) || !holds(by, facts) || (author && after[author] !== facts.uid)) return false;
    if (!fits(after, { fields }, before)) return false;
    // A document already over the limit may still change if it does not grow. With a limit of 100
    // and a size of 120 before, 120 passes and 121 does not.
    if (largest && sizeOf(after) > Math.max(largest, sizeOf(before))) return false;
    if (!keepsLocked || mayEditLockedEntries(facts)) return true;
    const template = stored.document(templatePath(facts.ids.campaignId ?? ''));
    return keepsLockedEntries(template, write);
  };

  return {
    readDocument: (caller, path, data) => {
      const found = findDocumentRule(path);
      if (!isUser(caller) || !found) return false;
      return mayRead(found.rule, {
        uid: caller.uid,
        ids: found.ids,
        isCaller: field => data?.[field] === caller.uid,
        listsCaller: field => includes(data?.[field], caller.uid),
        // A field that holds null counts as present.
        has: field => !data || data[field] !== undefined,
      });
    },
    queryDocuments: (caller, query) => {
      const found = query.group ? findGroupRule(query.from) : findDocumentRule(query.from);
      if (!isUser(caller) || !found) return false;
      // A query yields no `has`, so a rule's `orHas` cannot open it.
      return mayRead(found.rule, { ids: found.ids, ...factsOfQuery(caller, query) });
    },
    writeDocument: (caller, write) => {
      const found = findDocumentRule(write.path);
      return (
        isUser(caller) && !!found && mayUpdate(found.rule.update, write, { uid: caller.uid, ids: found.ids })
      );
    },
    readNode: (caller, path) =>
      isUser(caller) &&
      findNodeRules(path).some(({ rule, ids }) => !!rule.read && holds(rule.read, { uid: caller.uid, ids })),
    // Shape, person and ban must all pass for the same rule. A banned caller can still remove a
    // node, or write where the rule has `evenBanned`.
    writeNode: (caller, path, value) =>
      isUser(caller) &&
      findNodeRules(path).some(
        ({ rule: { write }, ids, below }) =>
          !!write &&
          mayLieBelow(value, write.value, below) &&
          holds(write.by, { uid: caller.uid, ids }) &&
          (value === null || write.evenBanned || !isBanned(caller.uid)),
      ),
  };
};

const mayLieBelow = (value: unknown, shape: Shape, below: string[]) => {
  const inner = shapeBelow(shape, below);
  return !!inner && fits(value, inner);
};

const isUser = (caller: Caller | undefined): caller is Caller => !!caller && !caller.stranger;

const includes = (list: unknown, uid: string) => Array.isArray(list) && list.includes(uid);

/** Only a condition that every result meets says something about the results. */
const factsOfQuery = ({ uid }: Caller, { where }: DocumentQuery) => {
  const requires = (comparison: string) => (field: string) =>
    where.some(([name, given, value]) => name === field && given === comparison && value === uid);
  return { uid, isCaller: requires('=='), listsCaller: requires('array-contains') };
};

const isId = (part: string) => part.startsWith('{');

/**
 * The pattern `a/{x}/b/{y}` with the path `a/1/b` gives `x` as `1` and leaves `y` undefined.
 */
const idsOf = (pattern: string, path: string) => {
  const parts = path.split('/');
  const ids = pattern.split('/').flatMap((part, i) => (isId(part) ? [[part.slice(1, -1), parts[i]]] : []));
  return Object.fromEntries(ids) as Facts['ids'];
};

/**
 * Should two rules share a key, the later one would replace the earlier.
 */
const documentRules = new Map(DOCUMENT_RULES.map(rule => [collectionsOf(rule.path), rule]));

/** Of a document or a collection; the id that a collection leaves open is then unknown. */
export const findDocumentRule = (path: string) => {
  const rule = documentRules.get(collectionsOf(path));
  return rule && { rule, ids: idsOf(rule.path, path) };
};

/** Who has written to a document, where the rules make clients name themselves in it. */
export const getAuthor = (path: string, data: Data | undefined) => {
  const field = findDocumentRule(path)?.rule.update?.author;
  const author = field && data?.[field];
  return typeof author === 'string' ? author : undefined;
};

const findGroupRule = (name: string) => {
  // The slash makes the whole name count, so `messages` does not match a collection that merely
  // ends in it.
  const rule = DOCUMENT_RULES.find(
    ({ path, inGroup }) => inGroup && collectionsOf(path).endsWith(`/${name}`),
  );
  // A group spans many parents, so no id is known and a condition that needs one cannot rely on
  // the path.
  return rule && { rule, ids: {} };
};

/** Rules of the node itself and of those above it, with the keys that lie between. */
const findNodeRules = (path: string): { rule: NodeRule; ids: Facts['ids']; below: string[] }[] => {
  const keys = path.split('/');
  return NODE_RULES.flatMap(rule => {
    const parts = rule.path.split('/');
    // A rule deeper than the path never applies. For the rule `a/{x}`, the path `a/1/c/d` matches
    // with `x` as `1` and `below` as `c` and `d`.
    if (parts.length > keys.length || !parts.every((part, i) => isId(part) || part === keys[i])) return [];
    return [{ rule, ids: idsOf(rule.path, path), below: keys.slice(parts.length) }];
  });
};
