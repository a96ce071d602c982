import { MAX_VALUES, NOTIFICATION_HANDLES, NOTIFICATION_TYPES } from '../../../src/core/constants';
import { ERROR_CODES } from '../../../src/core/errorCodes';
import { translate } from '../../../src/i18n/server';
import { ACTIONS } from '../../../src/messaging/permissions/actions';
import { hasRoomForMembers } from '../../../src/messaging/permissions/campaigns';
import { isInCampaign, isOwner } from '../../../src/messaging/permissions/roles';
import { flag, id, listOf, readArgs } from '../args';
import { type Call, type Data, erase, type Operation, Refusal } from '../cloud';
import { campaignPath, userCampaignPath } from '../paths';
import { sendPush } from '../push';
import { changes } from '../records';
import { checkIsActive, checkIsBlocked, getUser } from '../users';
import { type Change, changeCampaign, needs, tell } from './changeCampaign';
import { removeUser, writeMembers, writeMembership } from './membership';

const { INVITE_MEMBER, REMOVE_MEMBER, MEMBER_LEAVE, EDIT_CO_GM } = ACTIONS.CAMPAIGN;

const getTarget = async ({ cloud }: Call, userId: string) => ({
  id: userId,
  name: (await getUser(cloud, userId))?.name ?? '',
});

/**
 * Makes users members, all or none; those who already are stay as they are. Each gets to read the chat from the message
 * that announces them. Gives the ids of the new ones.
 */
export const joinUsers = async (
  { cloud, uid }: Call,
  campaignId: string,
  userIds: string[],
  { campaign, transaction, report }: Change,
) => {
  const joining = [...new Set(userIds)].filter(userId => !isInCampaign(campaign, userId));
  if (!joining.length) return [];
  if (!hasRoomForMembers(campaign, joining.length)) {
    throw new Refusal('failed-precondition', ERROR_CODES.ZUND_CAMPAIGN_FULL);
  }
  const users = await Promise.all(
    joining.map(async userId => ({ id: userId, user: await getUser(cloud, userId) })),
  );
  if (!users.every(({ user }) => checkIsActive(user))) {
    throw new Refusal('failed-precondition', ERROR_CODES.ZUND_USER_UNAVAILABLE);
  }
  // Who comes by a link meets the owner there.
  const host = campaign.owner ?? uid;
  const blocks = await Promise.all(joining.map(userId => checkIsBlocked(transaction, host, userId)));
  if (blocks.includes(true)) throw new Refusal('failed-precondition', ERROR_CODES.ZUND_USER_BLOCKED);

  writeMembers(transaction, campaignId, joining);
  const to = [...campaign.membersArray];
  for (const { id: userId, user } of users) {
    to.push(userId);
    const seq =
      userId === uid
        ? report({ type: 'JOINED_VIA_LINK', to: [...to] })
        : report({ type: 'MEMBER_ADDED', to: [...to], targetPlayer: { id: userId, name: user?.name ?? '' } });
    writeMembership(transaction, campaignId, userId, seq);
  }
  return joining;
};

export const addMembers: Operation = async (call, args) => {
  const { campaignId, membersIds } = readArgs(args, {
    campaignId: id,
    membersIds: listOf(id, MAX_VALUES.MEMBERS_PER_CAMPAIGN),
  });
  const { added, campaignName } = await changeCampaign(
    call,
    campaignId,
    needs(INVITE_MEMBER),
    async change => ({
      added: await joinUsers(call, campaignId, membersIds, change),
      campaignName: change.campaign.name ?? '',
    }),
  );
  const data = { type: NOTIFICATION_TYPES.NEW_MESSAGE, handler: NOTIFICATION_HANDLES.OPEN_CHAT, campaignId };
  const write = (locale?: string) => ({
    title: translate(locale, 'server:notifications.addedToCampaign.title'),
    body: translate(locale, 'server:notifications.addedToCampaign.body', { campaignName }),
  });
  await tell(() => Promise.all(added.map(userId => sendPush(call.cloud, userId, write, { data }))));
};

export const removeMember: Operation = async (call, args) => {
  const { campaignId, memberId } = readArgs(args, { campaignId: id, memberId: id });
  await changeCampaign(call, campaignId, needs(REMOVE_MEMBER), async ({ campaign, transaction, report }) => {
    if (!isInCampaign(campaign, memberId)) return;
    if (isOwner(campaign, memberId)) throw new Refusal('failed-precondition', ERROR_CODES.ZUND_NOT_ALLOWED);
    const targetPlayer = await getTarget(call, memberId);
    await removeUser(call, transaction, campaignId, campaign, memberId, 'MEMBER_REMOVED');
    report({ type: 'MEMBER_REMOVED', targetPlayer });
  });
};

export const leaveCampaign: Operation = async (call, args) => {
  const { campaignId } = readArgs(args, { campaignId: id });
  const own = await call.cloud.get(userCampaignPath(call.uid, campaignId));
  // Sent again, after its answer was lost.
  if ((own?.protected as Data | undefined)?.removedType === 'MEMBER_LEFT') return;
  await changeCampaign(call, campaignId, needs(MEMBER_LEAVE), async ({ campaign, transaction, report }) => {
    await removeUser(call, transaction, campaignId, campaign, call.uid, 'MEMBER_LEFT');
    report({ type: 'MEMBER_LEFT' });
  });
};

/** Makes a member a second game master, or a player again. */
export const setCoGM: Operation = async (call, args) => {
  const { campaignId, memberId, coGM } = readArgs(args, { campaignId: id, memberId: id, coGM: flag });
  await changeCampaign(call, campaignId, needs(EDIT_CO_GM), async ({ campaign, transaction, report }) => {
    if (!isInCampaign(campaign, memberId) || isOwner(campaign, memberId)) {
      throw new Refusal('failed-precondition', ERROR_CODES.ZUND_NOT_ALLOWED);
    }
    if (!!campaign.coGMs?.[memberId] === coGM) return;
    const targetPlayer = await getTarget(call, memberId);
    transaction.update(campaignPath(campaignId), changes({ [`coGMs.${memberId}`]: coGM || erase }));
    report({ type: coGM ? 'CAMPAIGN_MAKE_CO_GM' : 'CAMPAIGN_DISMISS_CO_GM', targetPlayer });
  });
};
