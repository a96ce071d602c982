import { DYNAMIC_LINKS, SYSTEM_TYPES } from '../../../src/core/constants';
import { ERROR_CODES } from '../../../src/core/errorCodes';
import { INVITES } from '../../../src/core/paths';
import type { UserCampaign } from '../../../src/core/records';
import { ACTIONS } from '../../../src/messaging/permissions/actions';
import { hasRoomForMembers } from '../../../src/messaging/permissions/campaigns';
import { isInCampaign } from '../../../src/messaging/permissions/roles';
import { type Check, id, readArgs } from '../args';
import { type Found, type Operation, type Reader, Refusal } from '../cloud';
import { campaignPath, invitePath, userCampaignPath } from '../paths';
import { changes, newRecord } from '../records';
import { checkIsBlocked } from '../users';
import { changeCampaign, getCampaign, needs, type StoredCampaign } from './changeCampaign';
import { joinUsers } from './members';

/** Members see the invitation's id, so the code is another one. A new link ends the one before. */
export const createInvitation: Operation = async (call, args) => {
  const { campaignId } = readArgs(args, { campaignId: id });
  const inviteId = call.id();
  const code = call.id();
  const url = call.cloud.appLink(`${DYNAMIC_LINKS.INVITE_BY_LINK}/${code}`);
  await changeCampaign(call, campaignId, needs(ACTIONS.CAMPAIGN.INVITE_BY_LINK), async ({ transaction }) => {
    transaction.set(invitePath(inviteId), newRecord({ userId: call.uid, campaignId, code, url }));
    transaction.update(campaignPath(campaignId), changes({ inviteId }));
  });
  return url;
};

/** The app takes all that follows the link's last known word for the code, a query or a fragment included. */
const inviteCode: Check<string> = value =>
  (typeof value === 'string' && /^[A-Za-z0-9]{1,128}/.exec(value)?.[0]) || '';

const isOpen = (campaign: StoredCampaign | undefined, inviteId: string) =>
  !!campaign && !campaign._deleted && campaign.inviteId === inviteId;

/** A link ends for who is removed after it was made. Who left by choice, or was accepted again, may use it. */
const isClosedTo = async (reader: Reader, uid: string, { data }: Found) => {
  const own = (await reader.get(userCampaignPath(uid, String(data.campaignId)))) as UserCampaign | undefined;
  const { removedType, removedAt } = own?.protected ?? {};
  return removedType === SYSTEM_TYPES.MEMBER_REMOVED && Number(removedAt) >= Number(data._createdAt);
};

const findInvitation = async (reader: Reader, code: string) => {
  if (!code) return undefined;
  const [invite] = await reader.query({ from: INVITES, where: [['code', '==', code]], limit: 1 });
  const campaignId = String(invite?.data.campaignId);
  const campaign = invite && (await getCampaign(reader, campaignId));
  return invite && campaign && isOpen(campaign, invite.id) ? { invite, campaignId, campaign } : undefined;
};

/** Refusals stand in the answer: the app would ask again after a failure. */
export const getInvitation: Operation = async ({ cloud, uid }, args) => {
  const found = await findInvitation(cloud, readArgs(args, { inviteCode }).inviteCode);
  if (!found || (await isClosedTo(cloud, uid, found.invite))) {
    return { campaign: {}, error: ERROR_CODES.ZUND_NOT_FOUND };
  }
  const { campaign, campaignId } = found;
  const { name, description, avatarUrl, owner } = campaign;
  const shown = {
    campaign: {
      key: campaignId,
      name,
      description,
      avatarUrl,
      owner,
      protected: { code: campaign.protected?.code },
    },
  };
  if (isInCampaign(campaign, uid)) return { ...shown, error: ERROR_CODES.ZUND_ALREADY_MEMBER };
  if (!hasRoomForMembers(campaign)) return { ...shown, error: ERROR_CODES.ZUND_CAMPAIGN_FULL };
  const isBlocked = !!owner && (await checkIsBlocked(cloud, owner, uid));
  return isBlocked ? { ...shown, error: ERROR_CODES.ZUND_USER_BLOCKED } : shown;
};

export const joinByInvitation: Operation = async (call, args) => {
  const found = await findInvitation(call.cloud, readArgs(args, { inviteCode }).inviteCode);
  const refuse = () => {
    throw new Refusal('not-found', ERROR_CODES.ZUND_NOT_FOUND);
  };
  if (!found) return refuse();
  const { campaignId, invite } = found;
  await changeCampaign(
    call,
    campaignId,
    campaign => isOpen(campaign, invite.id) || refuse(),
    async change => {
      if (await isClosedTo(change.transaction, call.uid, invite)) refuse();
      await joinUsers(call, campaignId, [call.uid], change);
    },
  );
};
