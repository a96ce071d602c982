/*
 * Checks the generated node rules by asking a judge of them who may read and write the nodes of a
 * small tree. The tree and the judge are built once and shared, and the expected answers come from
 * tables. Each path is also tried without a user, who must be refused.
 */
import { expect, test } from 'vitest';
import { memberNode, privateUserNode } from '../../operations/paths';
import { NODE_READERS, NODE_WRITES, NODES, PEOPLE } from '../../rules/accessCases';
import { createNodeJudge, createNodes } from './evaluateNodeRules';
import { createNodeRules } from './nodeRules';

const root = createNodes({
  ...NODES,
  ...Object.fromEntries(['gm', 'anna', 'ben'].map(uid => [memberNode('c1', uid), true])),
  [memberNode('c1', 'gone')]: false,
  [`${privateUserNode('mia')}/protected/banned`]: true,
  'usersStatus/mia/o': true,
});
const judge = createNodeJudge(createNodeRules());

test('the nodes of a real project are read and written by those who may', () => {
  for (const [path, readers] of NODE_READERS) {
    const who = PEOPLE.filter(uid => judge.mayRead(uid, path, root));
    // The path stands on both sides so that a failing comparison names its case.
    expect([path, who.join(' ')]).toEqual([path, readers]);
    expect([path, judge.mayRead(undefined, path, root)]).toEqual([path, false]);
  }
  for (const [uid, path, value, isOpen] of NODE_WRITES) {
    expect([uid, path, value, judge.mayWrite(uid, path, value, root)]).toEqual([uid, path, value, isOpen]);
    expect([path, judge.mayWrite(undefined, path, value, root)]).toEqual([path, false]);
  }
});
