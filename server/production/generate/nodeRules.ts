/*
 * Turns the table of node rules into the JSON text of the database's rules. The conditions are
 * strings in the rule language, put together once when the module loads. `createNodeRules` then
 * walks each path into a nested object and puts the read, write and validate entries at its end. A
 * person or a shape without a translation throws, so no rule is left out silently.
 */
import { PRIVATE_SEPARATOR } from '../../../src/core/constants';
import { blockNode, memberNode, privateUserNode } from '../../operations/paths';
import type { Shape } from '../../rules/shapes';
import { NODE_RULES, type NodeRule, type Who } from '../../rules/table';
import { and, anyOf } from './conditions';

interface Rules {
  [key: string]: Rules | string | boolean;
}

const ME = 'auth.uid';

/** `path` names variables in braces: `users/{$userId}`. */
const nodeAt = (path: string) => {
  // Splitting by a pattern with a group puts the names from the braces at the odd places:
  // `users/{$userId}/x` becomes `'users/' + $userId + '/x'`. Empty parts are dropped, so a path
  // that ends in a variable leaves no plus dangling.
  const text = path
    .split(/\{(.+?)\}/)
    .map((part, i) => (i % 2 ? part : part && `'${part}'`))
    .filter(Boolean)
    .join(' + ');
  return `root.child(${text})`;
};

const isBanned = `${nodeAt(`${privateUserNode(`{${ME}}`)}/protected/banned`)}.val() === true`;

const isInTouch = (other: string) =>
  and(
    `!${nodeAt(blockNode(`{${ME}}`, `{${other}}`))}.exists()`,
    `!${nodeAt(blockNode(`{${other}}`, `{${ME}}`))}.exists()`,
  );

/** A private chat is named by its two people. Of campaigns these rules know only what `memberNodes.ts` keeps for them. */
const asFirst = `${ME} + '${PRIVATE_SEPARATOR}'`;
const asSecond = `'${PRIVATE_SEPARATOR}' + ${ME}`;
const isPrivate = `$campaignId.contains('${PRIVATE_SEPARATOR}')`;
const isInPrivate = anyOf(`$campaignId.beginsWith(${asFirst})`, `$campaignId.endsWith(${asSecond})`);
/**
 * Whichever end holds the reader's own id loses it together with the separator, and the partner's
 * id remains.
 */
const partner = `$campaignId.replace(${asFirst}, '').replace(${asSecond}, '')`;
const membership = nodeAt(memberNode('{$campaignId}', `{${ME}}`));

const isMember = anyOf(and(isPrivate, isInPrivate), `${membership}.val() === true`);

const CONDITIONS: Partial<Record<Extract<Who, string>, string>> = {
  signedIn: 'true',
  self: `$userId === ${ME}`,
  unblocked: isInTouch('$userId'),
  member: isMember,
  unblockedMember: anyOf(and(isPrivate, isInPrivate, isInTouch(partner)), `${membership}.val() === true`),
  ownMembership: and(`$userId === ${ME}`, anyOf(and(isPrivate, isInPrivate), `${membership}.exists()`)),
};

const conditionOf = (who: Who) => {
  const condition = typeof who === 'string' ? CONDITIONS[who] : undefined;
  if (!condition) throw new Error(`No node's rule can say ${JSON.stringify(who)} yet`);
  return and('auth != null', "auth.provider !== 'anonymous'", condition);
};

const validate = (shape: Shape): Rules => {
  if (shape === 'number') return { '.validate': 'newData.isNumber()' };
  if (shape === 'flag') return { '.validate': 'newData.isBoolean()' };
  if (typeof shape === 'object' && 'text' in shape)
    return { '.validate': `newData.isString() && newData.val().length <= ${shape.text}` };
  if (typeof shape === 'object' && 'fields' in shape)
    return {
      '.validate': 'newData.hasChildren()',
      ...Object.fromEntries(Object.entries(shape.fields).map(([name, inner]) => [name, validate(inner)])),
      $other: { '.validate': false },
    };
  throw new Error(`No node's rule can say ${JSON.stringify(shape)} yet`);
};

/**
 * Unless `evenBanned` is set, a banned person may still delete. The database skips `.validate` on
 * deletion, so the shape concerns new values only.
 */
const rulesOf = ({ read, write }: NodeRule): Rules => ({
  ...(read && { '.read': conditionOf(read) }),
  ...(write && {
    '.write': and(
      conditionOf(write.by),
      ...(write.evenBanned ? [] : [anyOf('!newData.exists()', `!(${isBanned})`)]),
    ),
    ...validate(write.value),
  }),
});

/** What is not named is closed. */
export const createNodeRules = () => {
  const rules: Rules = {};
  for (const rule of NODE_RULES) {
    let place = rules;
    // `$$` gives one dollar sign and `$1` the name, so `users/{userId}` leads to `users` and then
    // `$userId`.
    for (const part of rule.path.replaceAll(/\{(\w+)\}/g, '$$$1').split('/')) {
      place = (place[part] ??= {}) as Rules;
    }
    // Adding to the place keeps the rules of longer paths that may already lie below it.
    Object.assign(place, rulesOf(rule));
  }
  return `${JSON.stringify({ rules }, null, 2)}\n`;
};
