import groupBy from 'lodash/groupBy';
import mapValues from 'lodash/mapValues';
import { describe, expect, it } from 'vitest';
import { CAMPAIGN_LOCAL_STATUS } from '../../core/fields';
import { processRoll } from '../dice/rollMarkup';
import { ACTIONS } from './actions';
import { getCampaignPermissions, PERMISSIONS } from './campaigns';
import { checkCanEdit, getMessagePermissions, getMessageStatus, type MessageRecord } from './messages';
import { type CampaignRecord, getCampaignRole, getCampaignStatus, isGM } from './roles';
import { checkCanSendAs } from './sending';
import { checkUserCanEnableLFP, getUserPermissions, type UserRecord } from './users';

const campaign: CampaignRecord = {
  membersArray: ['owner', 'gm', 'player', 'other'],
  owner: 'owner',
  coGMs: { gm: true, gone: true },
  characters: {
    hero: { players: { player: true, gm: true, gone: true } },
    dead: { players: { player: true }, deleted: true },
  },
};
const privateChat: CampaignRecord = { membersArray: ['owner', 'player'], contact: true };
const deleted: CampaignRecord = { ...campaign, _deleted: true };
const left: CampaignRecord = { ...campaign, localStatus: CAMPAIGN_LOCAL_STATUS.DELETED };
const tutorial: CampaignRecord = { ...campaign, protected: { tutorial: 'END' } };

/** The keys whose answer is true. */
const granted = (permissions: Record<string, boolean>) =>
  Object.keys(permissions).filter(action => permissions[action]);

describe('campaign roles', () => {
  it.each([
    ['owner', 'hero', 'OWNER', campaign],
    ['gm', 'hero', 'GM', campaign],
    ['player', 'hero', 'CHARACTER', campaign],
    ['player', undefined, 'PLAYER', campaign],
    ['other', 'hero', 'PLAYER', campaign],
    ['player', 'constructor', 'PLAYER', campaign],
    ['gone', 'hero', undefined, campaign],
    [undefined, 'hero', undefined, { membersArray: [] }],
    ['player', undefined, 'OWNER', { membersArray: ['player'], GM: 'player' }],
    ['player', undefined, 'GM', { membersArray: ['player'], GM: { player: true }, coGMs: { player: false } }],
    ['player', undefined, 'PLAYER', { membersArray: ['player'], GM: { player: false }, coGMs: null }],
    ['player', undefined, undefined, null],
  ])('%s as %s is %s', (userId, characterId, role, record) => {
    expect(getCampaignRole(record, userId, characterId)).toBe(role);
  });

  it('takes a single GM for both', () => {
    expect(isGM({ GM: 'a' }, 'a')).toBe(true);
  });

  it('gives one status of each pair', () => {
    expect([campaign, privateChat, deleted, left, tutorial, undefined].map(getCampaignStatus)).toEqual([
      ['NOT_DELETED', 'NOT_TUTORIAL', 'CAMPAIGN'],
      ['NOT_DELETED', 'NOT_TUTORIAL', 'PRIVATE_CHAT'],
      ['DELETED', 'NOT_TUTORIAL', 'CAMPAIGN'],
      ['DELETED', 'NOT_TUTORIAL', 'CAMPAIGN'],
      ['NOT_DELETED', 'TUTORIAL', 'CAMPAIGN'],
      [],
    ]);
  });
});

describe('campaign permissions', () => {
  const { CAMPAIGN, CHAT, CHARACTER, CHARACTER_FIELDS, CHARACTER_INVENTORY } = ACTIONS;

  it('gives each right to these members and to no other', () => {
    const members = { owner: 'owner', gm: 'gm', player: 'other' };
    const rights = mapValues(members, uid => granted(getCampaignPermissions(campaign, uid)));
    const rolesWith = (action: string) =>
      Object.entries(rights)
        .flatMap(([role, actions]) => (actions.includes(action) ? role : []))
        .join();
    expect(groupBy(Object.keys(PERMISSIONS), rolesWith)).toMatchInlineSnapshot(`
      {
        "": [
          "SEND_MESSAGE",
          "DELETE",
          "TRANSFER",
          "CHAT_SEND_MESSAGE_AS_CHAR",
        ],
        "gm,player": [
          "CAMPAIGN_MEMBER_LEAVE",
          "CAMPAIGN_REPORT",
        ],
        "owner": [
          "EDIT_CO_GM",
          "EDIT_CAN_COPY",
          "EDIT_LFP",
          "ENABLE_LFP",
          "INVITE_BY_LINK",
          "CAMPAIGN_INVITE_MEMBER",
          "CAMPAIGN_REMOVE_MEMBER",
          "CAMPAIGN_DELETE",
        ],
        "owner,gm": [
          "CAMPAIGN_EDIT",
          "CAMPAIGN_EDIT_SHEET_TEMPLATE",
          "CAMPAIGN_EDIT_PUBLIC_MACROS",
          "CHAT_SEND_MESSAGE_AS_NARRATOR",
          "CHAT_SEND_MESSAGE_AS_NPC",
          "CHARACTER_VIEW_NPC",
          "CHARACTER_CREATE",
          "CHARACTER_DELETE",
          "CHARACTER_EDIT",
          "CHARACTER_ASSIGN",
          "CHARACTER_FIELDS_VIEW_HIDDEN",
          "CHARACTER_FIELDS_EDIT",
          "CHARACTER_FIELDS_EDIT_HIDDEN",
          "CHARACTER_INVENTORY_EDIT",
        ],
        "owner,gm,player": [
          "CAMPAIGN_EDIT_PRIVATE_MACROS",
          "EDIT_PERSONAL_SETTINGS",
          "CAMPAIGN_COPY",
          "CAMPAIGN_MUTE",
          "CHAT_SEND_MESSAGE",
          "CHAT_SEND_MESSAGE_IMAGE",
          "CHAT_SEND_MESSAGE_DICE",
        ],
      }
    `);
  });

  it('gives strangers, signed-out users and missing records nothing', () => {
    expect(granted(getCampaignPermissions(campaign, 'stranger'))).toEqual([]);
    expect(granted(getCampaignPermissions(campaign, null))).toEqual([]);
    expect(granted(getCampaignPermissions(undefined, 'owner', 'hero'))).toEqual([]);
  });

  it('gives a private chat, a deleted campaign and a character their own few', () => {
    const send = [CHAT.SEND_MESSAGE, CHAT.SEND_MESSAGE_IMAGE, CHAT.SEND_MESSAGE_DICE];
    expect(granted(getCampaignPermissions(privateChat, 'player'))).toEqual([
      CAMPAIGN.MUTE,
      CAMPAIGN.REPORT,
      ...send,
    ]);
    expect(granted(getCampaignPermissions(deleted, 'gm', 'hero'))).toEqual([
      CAMPAIGN.REPORT,
      CHARACTER.VIEW_NPC,
      CHARACTER_FIELDS.VIEW_HIDDEN,
    ]);
    expect(granted(getCampaignPermissions(campaign, 'player', 'hero'))).toEqual([
      ...send,
      CHAT.SEND_MESSAGE_AS_CHAR,
      CHARACTER.EDIT,
      CHARACTER_FIELDS.VIEW_HIDDEN,
      CHARACTER_FIELDS.EDIT,
      CHARACTER_INVENTORY.EDIT,
    ]);
  });

  it('lists a campaign only while a player can still join', () => {
    const full = { ...campaign, membersArray: ['owner', ...Array<string>(9).fill('player')] };
    const permissions = getCampaignPermissions(full, 'owner');
    expect([permissions.EDIT_LFP, permissions.ENABLE_LFP]).toEqual([true, false]);
    expect(getCampaignPermissions(campaign, 'owner').ENABLE_LFP).toBe(true);
  });

  it.each([
    ['owner', { dontAllowCopying: true }, true],
    ['gm', { dontAllowCopying: true }, false],
    ['player', {}, true],
    ['stranger', {}, false],
    ['owner', { contact: true }, false],
    ['owner', { _deleted: true }, false],
  ])('copying by %s with %o: %s', (userId, fields, allowed) => {
    expect(getCampaignPermissions({ ...campaign, ...fields }, userId).CAMPAIGN_COPY).toBe(allowed);
  });
});

it.each([
  ['player', undefined, true, campaign],
  ['player', 'hero', true, campaign],
  ['player', 'dead', false, campaign],
  ['other', 'hero', false, campaign],
  ['gone', 'hero', false, campaign],
  ['gone', undefined, false, campaign],
  ['gm', 'hero', true, campaign],
  ['gm', 'dead', false, campaign],
  ['gm', 'constructor', false, campaign],
  ['gm', '*NARRATOR*', true, campaign],
  ['gm', '*#*Bo', true, campaign],
  ['player', '*NARRATOR*', false, campaign],
  ['player', '*#*Bo', false, campaign],
  ['player', undefined, true, privateChat],
  ['owner', '*#*Bo', false, privateChat],
  ['player', 'hero', false, left],
])('%s sends as %s: %s', (userId, code, allowed, record) => {
  expect(checkCanSendAs(record, userId, code)).toBe(allowed);
});

describe('message permissions', () => {
  const edit = ['EDIT_MESSAGE', 'DELETE_SELF_MESSAGE'];
  const remove = ['DELETE_OWNER_MESSAGE'];
  const rolled = (expression: string) => {
    const origText = `//${expression}//`;
    return { origText, text: processRoll(origText) };
  };

  it.each<[string, string, MessageRecord, string[], CampaignRecord?]>([
    ['own', 'player', {}, edit],
    ["somebody else's", 'other', {}, []],
    ["a member's, as the owner", 'owner', {}, remove],
    ["a member's, in a private chat", 'owner', {}, [], { ...privateChat, owner: 'owner' }],
    ["the owner's own", 'owner', { player: 'owner', character: 'hero' }, [...edit, ...remove]],
    ['as a character that is still assigned', 'player', { character: 'hero' }, edit],
    ['as a character that no longer is', 'other', { player: 'other', character: 'hero' }, []],
    ['as an NPC, by a former GM', 'player', { character: '*#*Bo' }, edit],
    ['by a former member', 'gone', { player: 'gone' }, []],
    ['edited, with a picture', 'player', { change: 1, media: 'a/b/jpg' }, edit],
    ['deleted', 'owner', { change: 2 }, []],
    ['removed by moderators', 'owner', { _deleted: true }, []],
    ['rolled', 'owner', rolled('d20'), []],
    ['with a roll that nobody could read', 'player', rolled('d'), ['DELETE_SELF_MESSAGE']],
    ["a member's roll that nobody could read, as the owner", 'owner', rolled('2d6 +'), remove],
    ['with one roll of two that could be read', 'player', rolled('d20// or //d'), []],
    ['with an error that may hang on the dice', 'player', rolled('if(d20 > 30, 1, 99d6)'), []],
    ['waiting to be sent', 'player', { status: 0 }, []],
    ['sent', 'player', { status: 1 }, edit],
    ['in a deleted campaign', 'player', {}, [], deleted],
    ['what the system reports of a member', 'player', { system: true }, []],
    ['what the system reports, as the owner', 'owner', { system: 'MEMBER_LEFT' }, []],
  ])('%s', (_, userId, message, actions, record = campaign) => {
    expect(granted(getMessagePermissions(record, { player: 'player', ...message }, userId))).toEqual(actions);
  });

  it('finds nothing to edit in a picture that has but one voice', () => {
    const check = (record: CampaignRecord, message: MessageRecord) =>
      checkCanEdit(record, { player: 'player', ...message }, 'player');
    const picture = { media: 'a/b/jpg' };
    expect([check(campaign, picture), check(privateChat, {}), check(privateChat, picture)]).toEqual([
      true,
      true,
      false,
    ]);
  });

  it('tells what holds of a message', () => {
    expect(getMessageStatus({})).toEqual([
      'NOT_DELETED',
      'NOT_EDITED',
      'NOT_PROCESSED',
      'NOT_ROLLED',
      'TEXT',
      'SYNCED',
    ]);
    expect(getMessageStatus({ change: 1, dice: true, origText: 'a', status: 2 })).toEqual(['NOT_DELETED']);
    expect(getMessageStatus(null)).toEqual([]);
  });
});

it.each<[UserRecord | null, string[], boolean]>([
  [null, [], false],
  [{}, ['ENABLE_LFP', 'EDIT'], false],
  [{ protected: { mobileConfirmed: true, legalAge: true } }, ['ENABLE_LFP', 'CAN_ERP', 'EDIT'], true],
  [{ protected: { mobileConfirmed: true, warrior: true } }, ['ENABLE_LFP', 'EDIT', 'EDIT_WARRIOR'], true],
  [{ protected: { mobileConfirmed: true, legalAge: true, warrior: true, banned: true } }, [], false],
  [{ deleted: true, protected: { mobileConfirmed: true } }, [], false],
])('the user %o may %j', (user, actions, canListWithPhone) => {
  expect(granted(getUserPermissions(user))).toEqual(actions);
  expect(checkUserCanEnableLFP(user, true)).toBe(canListWithPhone);
  expect(checkUserCanEnableLFP(user, false)).toBe(actions.includes('ENABLE_LFP'));
});
