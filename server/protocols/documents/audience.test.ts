import { expect, test } from 'vitest';
import type { Fields } from '../../store/documents/value';
import { createAudience } from './audience';
import { readTarget } from './target';

const ROOT = 'projects/p/databases/(default)/documents';
const campaigns = { from: [{ collectionId: 'campaigns' }] };
const messages = { from: [{ collectionId: 'messages', allDescendants: true }] };
const holding = (fieldPath: string, op: string, stringValue: string) => ({
  fieldFilter: { field: { fieldPath }, op, value: { stringValue } },
});
const withAnna = { arrayValue: { values: [{ stringValue: 'ben' }, { stringValue: 'anna' }] } };

const targets = {
  document: { documents: { documents: [`${ROOT}/campaigns/attic`] } },
  collection: { query: { parent: ROOT, structuredQuery: campaigns } },
  below: {
    query: { parent: `${ROOT}/campaigns/attic`, structuredQuery: { from: [{ collectionId: 'messages' }] } },
  },
  group: { query: { parent: ROOT, structuredQuery: messages } },
  anna: {
    query: { parent: ROOT, structuredQuery: { ...messages, where: holding('to', 'ARRAY_CONTAINS', 'anna') } },
  },
  open: {
    query: { parent: ROOT, structuredQuery: { ...campaigns, where: holding('state', 'EQUAL', 'open') } },
  },
};

test('a commit concerns those whose results it may change, and nobody who has left', () => {
  const audience = createAudience<string>();
  const added = Object.entries(targets).map(([name, asked], i) => {
    const { target } = readTarget({ targetId: i + 1, ...asked });
    audience.add(target, name);
    return target;
  });
  const toDocument = (path: string, fields?: Fields) => fields && { path, fields, created: 1, updated: 1 };
  const find = (path: string, before?: Fields, after?: Fields) => {
    const change = { path, before: toDocument(path, before), after: toDocument(path, after) };
    const commit = { time: 2, previous: 1, changes: [change] };
    return Object.keys(targets).filter(name => audience.concerns(commit, name));
  };

  expect(find('campaigns/attic', undefined, { state: { stringValue: 'open' } })).toEqual([
    'document',
    'collection',
    'open',
  ]);
  // What leaves the results concerns them too.
  expect(find('campaigns/cellar', { state: { stringValue: 'open' } }, {})).toEqual(['collection', 'open']);
  expect(find('campaigns/attic/messages/m1', undefined, { to: withAnna })).toEqual([
    'below',
    'group',
    'anna',
  ]);
  expect(find('campaigns/cellar/messages/m1', { to: withAnna })).toEqual(['group', 'anna']);
  expect(find('campaigns/cellar/messages/m1', {}, {})).toEqual(['group']);
  expect(find('users/anna/campaigns/attic', {}, {})).toEqual([]);

  for (const target of added) audience.remove(target);
  expect(find('campaigns/attic', {}, { state: { stringValue: 'open' } })).toEqual([]);
});
