/*
 * Generates the text of the Firestore rules from the same tables and path functions that the rest
 * of the server uses. Each row of the document table becomes a match block with a read condition
 * and, where it has one, an update condition; creating and deleting are never allowed. The
 * conditions are strings that call the helper functions written once at the top of the rules. What
 * the tables ask for and this generator can't express throws while generating, so no rule silently
 * lacks a condition.
 */
import { PRIVATE_SEPARATOR } from '../../../src/core/constants';
import { ACTIONS } from '../../../src/messaging/permissions/actions';
import { PERMISSIONS } from '../../../src/messaging/permissions/campaigns';
import type { CampaignStatus, Role } from '../../../src/messaging/permissions/roles';
import { banPath, campaignPath, templatePath } from '../../operations/paths';
import { isNeverNull, type Shape } from '../../rules/shapes';
import { DOCUMENT_RULES, type DocumentRule, type Who } from '../../rules/table';
import { and, anyOf, IS_USER } from './conditions';

const UID = 'request.auth.uid';

/**
 * `['GM', 'OWNER']` becomes the text `['GM', 'OWNER']` of the rules. Nothing is escaped, so names
 * must not contain quotes.
 */
const listOf = (names: readonly string[]) => `[${names.map(name => `'${name}'`).join(', ')}]`;

/** Paths are built by the same functions as everywhere; `$(name)` stands for a variable of the rules. */
const documentAt = (path: string) => `/databases/$(database)/documents/${path}`;

/** In the order in which a role is given: who has two has the first. */
const ROLES: [Role, holds: string][] = [
  ['OWNER', `campaign.get('owner', null) == ${UID} || campaign.get('GM', null) == ${UID}`],
  ['GM', `campaign.get(['coGMs', ${UID}], false) == true || campaign.get(['GM', ${UID}], false) == true`],
  ['CHARACTER', `campaign.get(['characters', characterId, 'players', ${UID}], false) == true`],
];

/**
 * Each entry becomes a function `is_...` of the rules. The defaults matter: reading a missing
 * field without one is an error there, while a campaign without `_deleted` must count as not
 * deleted.
 */
const STATUS: Record<CampaignStatus, string> = {
  NOT_DELETED: "campaign.get('_deleted', false) != true",
  DELETED: "campaign.get('_deleted', false) == true",
  CAMPAIGN: "campaign.get('contact', false) != true",
  PRIVATE_CHAT: "campaign.get('contact', false) == true",
  TUTORIAL: "campaign.get(['protected', 'tutorial'], null) != null",
  NOT_TUTORIAL: "campaign.get(['protected', 'tutorial'], null) == null",
};

/**
 * Roles `['GM']` with status `['NOT_DELETED']` give `roleIn(...) in ['GM'] &&
 * is_NOT_DELETED(...)`. The result names `campaignId` and `characterId`, so it fits only under a
 * path that binds both.
 */
const mayInCharacter = (action: 'EDIT' | 'EDIT_LOCKED') => {
  const row = PERMISSIONS[ACTIONS.CHARACTER_FIELDS[action]];
  if (typeof row === 'function' || row.function) throw new Error('The cloud knows only roles and states');
  const role = `roleIn(campaignOf(campaignId), characterId) in ${listOf(row.roles)}`;
  return and(role, ...(row.status ?? []).map(status => `is_${status}(campaignOf(campaignId))`));
};

/**
 * A campaign id that contains the separator lists its members itself, so `isMember` needs no
 * lookup for it; others cost a read of the campaign. `roleIn` is one chain of choices: non-members
 * get NONE before any role is tried, then the first role that holds wins, and PLAYER is what
 * remains.
 */
const FUNCTIONS = `
    function isUser() {
      return ${IS_USER};
    }
    function isBanned() {
      return exists(${documentAt(banPath(`$(${UID})`))});
    }
    function campaignOf(campaignId) {
      return get(${documentAt(campaignPath('$(campaignId)'))}).data;
    }
    function isMember(campaignId) {
      return campaignId.matches('.*${PRIVATE_SEPARATOR}.*')
        ? ${UID} in campaignId.split('${PRIVATE_SEPARATOR}')
        : ${UID} in campaignOf(campaignId).membersArray;
    }
    function roleIn(campaign, characterId) {
      return !(${UID} in campaign.membersArray) ? 'NONE'
${ROLES.map(([role, holds]) => `        : (${holds}) ? '${role}'`).join('\n')}
        : 'PLAYER';
    }
${Object.entries(STATUS)
  .map(([status, holds]) => `    function is_${status}(campaign) {\n      return ${holds};\n    }`)
  .join('\n')}
    function lockedIn(campaignId) {
      return exists(${documentAt(templatePath('$(campaignId)'))})
        ? get(${documentAt(templatePath('$(campaignId)'))}).data.get('lockedIds', []) : [];
    }
    function before(field) {
      return resource.data.get(field, null);
    }
    function after(field) {
      return request.resource.data.get(field, null);
    }
    function changed() {
      return request.resource.data.diff(resource.data).affectedKeys();
    }
    // What was longer before may stay so, but not grow.
    function isOfSize(value, old, most) {
      return value.size() <= most || value.size() <= old.size();
    }`;

const conditionOf = (who: Who): string => {
  if (typeof who === 'object') {
    // Such a condition reads `resource.data`, the stored document, so a change can't give its
    // author the right to make it.
    if ('listedIn' in who) return `${UID} in resource.data.${who.listedIn}`;
    const named = who.namedIn.map(field => `resource.data.${field} == ${UID}`);
    // `resource == null` lets a missing document be read, which answers that it doesn't exist
    // instead of refusing. With `namedIn: ['from', 'to']` and no `orHas` this gives two
    // comparisons joined by `||`, in brackets so that they can stand among `&&`.
    return anyOf(...(who.orHas ? ['resource == null', `'${who.orHas}' in resource.data`] : []), ...named);
  }
  switch (who) {
    case 'signedIn':
      return 'true';
    case 'self':
      return `userId == ${UID}`;
    case 'member':
      return 'isMember(campaignId)';
    case 'characterEditor':
      return mayInCharacter('EDIT');
    default:
      throw new Error(`No document's rule can say "${who}" yet`);
  }
};

/**
 * The rules have no loops: what the entries of a map or a list hold stays open here, and `mendWrite` looks at it
 * when the write has been stored.
 */
const fits = (value: string, shape: Shape, old = 'null'): string => {
  // The shapes that are plain strings must be handled first, since `in` throws on a string.
  if (shape === 'number') return `${value} is number`;
  if (shape === 'flag') return `${value} is bool`;
  if (shape === 'time') return `${value} is timestamp`;
  if ('text' in shape) return `(${value} is string && ${value}.size() <= ${shape.text})`;
  if ('either' in shape) return anyOf(...shape.either.map(one => fits(value, one)));
  if ('fields' in shape) throw new Error('No field of a document holds fixed fields yet');
  const kind = 'list' in shape ? 'list' : 'map';
  // With a limit of 10 and 12 entries stored, 12 or fewer may be written but not 13.
  return `(${value} is ${kind} && isOfSize(${value}, ${old}, ${shape.most}))`;
};

/**
 * All of these must hold at once. `hasOnly` limits which fields may change, and the parts at the
 * end check each field by itself: it passes when unchanged, when emptied, or when its new value
 * fits its shape. `_savedAt` is left out there because it must already equal the time of the
 * request. Where null is not permitted, only a field that is truly untouched or absent passes
 * without fitting.
 */
const updateOf = ({ by, fields, author, keepsLockedEntries }: NonNullable<DocumentRule['update']>) => [
  '!isBanned()',
  conditionOf(by),
  'request.resource.data._savedAt == request.time',
  `changed().hasOnly(${listOf(Object.keys(fields))})`,
  ...(author ? [`after('${author}') == ${UID}`] : []),
  ...(keepsLockedEntries
    ? [
        anyOf(
          mayInCharacter('EDIT_LOCKED'),
          `!after('sheet').diff(before('sheet')).affectedKeys().hasAny(lockedIn(campaignId))`,
        ),
      ]
    : []),
  ...Object.entries(fields)
    .filter(([field]) => field !== '_savedAt')
    .map(([field, shape]) =>
      anyOf(
        // To `after` and `before` null is the same as nothing.
        ...(isNeverNull(shape)
          ? [`!('${field}' in changed())`, `!('${field}' in request.resource.data)`]
          : [`after('${field}') == before('${field}')`, `after('${field}') == null`]),
        fits(`after('${field}')`, shape, `before('${field}')`),
      ),
    ),
];

const allow = (verb: string, conditions: string[]) =>
  `      allow ${verb}: if ${['isUser()', ...conditions].join('\n        && ')};`;

const readOf = ({ read, notBanned }: DocumentRule) =>
  allow('read', [conditionOf(read), ...(notBanned ? ['!isBanned()'] : [])]);

const match = (path: string, lines: string[]) => `    match /${path} {\n${lines.join('\n')}\n    }`;

const matchesOf = (rule: DocumentRule) => {
  const lines = [readOf(rule), ...(rule.update ? [allow('update', updateOf(rule.update))] : [])];
  // `campaigns/{c}/messages/{m}` becomes `{above=**}/messages/{m}`, which queries over a
  // collection group need. Variables of the dropped segments are unknown there, so the read
  // condition must do without them.
  const group = `{above=**}/${rule.path.split('/').slice(-2).join('/')}`;
  return [match(rule.path, lines), ...(rule.inGroup ? [match(group, [readOf(rule)])] : [])];
};

/** What is not matched is closed. */
export const createDocumentRules = () => `rules_version = '2';
service cloud.firestore {
  match /databases/{database}/documents {${FUNCTIONS}

${DOCUMENT_RULES.flatMap(matchesOf).join('\n')}
  }
}
`;
