import { ATJ_STATUS, FIELD_LIMITS, NOTIFICATION_TYPES } from '../../../src/core/constants';
import { translate } from '../../../src/i18n/server';
import { getAtjPermissions } from '../../../src/messaging/listings/permissions';
import { ACTIONS } from '../../../src/messaging/permissions/actions';
import { flag, id, optional, readArgs, text } from '../args';
import { changeCampaign, needs, tell } from '../campaigns/changeCampaign';
import { joinUsers } from '../campaigns/members';
import type { Operation, Transaction } from '../cloud';
import { requestPath } from '../paths';
import { sendPush } from '../push';
import { changes } from '../records';
import { getListing } from './listing';
import { getRequest, refuse } from './requests';

/** The host's answer. An accepted applicant is a member in the same moment; without a free place the request waits on. */
export const answerRequest: Operation = async (call, args) => {
  const { cloud, uid } = call;
  const {
    atjId,
    accept,
    reply = '',
  } = readArgs(args, {
    atjId: id,
    accept: flag,
    reply: optional(text(FIELD_LIMITS.ASKING_TO_JOIN_REPLY)),
  });
  const status = accept ? ATJ_STATUS.ACCEPTED : ATJ_STATUS.REJECTED;
  const { campaignId = '', userId = '' } = (await getRequest(cloud, atjId)) ?? refuse();

  /** False when the same answer is there already: the host has pressed again. */
  const checkIsNew = async (transaction: Transaction) => {
    const request = await getRequest(transaction, atjId);
    if (request?.ownerId === uid && request.status === status) return false;
    const listing = await getListing(transaction, campaignId);
    const may = getAtjPermissions(listing, request, undefined, uid);
    return (accept ? may.ACCEPT_ASK_TO_JOIN : may.REJECT_ASK_TO_JOIN) || refuse();
  };
  const save = (transaction: Transaction) =>
    transaction.update(requestPath(atjId), changes({ status, reply }));

  const isNew = accept
    ? await changeCampaign(call, campaignId, needs(ACTIONS.CAMPAIGN.INVITE_MEMBER), async change => {
        if (!(await checkIsNew(change.transaction))) return false;
        await joinUsers(call, campaignId, [userId], change);
        save(change.transaction);
        return true;
      })
    : await cloud.transaction(async transaction => {
        if (!(await checkIsNew(transaction))) return false;
        save(transaction);
        return true;
      });
  if (!isNew) return;

  const campaignName = (await getListing(cloud, campaignId))?.name;
  const write = (locale?: string) => ({
    title: translate(locale, 'server:notifications.playerAskingToJoinReply.title', {
      campaignName,
      status: translate(
        locale,
        `server:notifications.playerAskingToJoinReply.${accept ? 'accepted' : 'rejected'}`,
      ),
    }),
    body: reply,
  });
  const type = accept ? NOTIFICATION_TYPES.ASKED_TO_JOIN_ACCEPTED : NOTIFICATION_TYPES.ASKED_TO_JOIN_REJECTED;
  await tell(() => sendPush(cloud, userId, write, { data: { type, lfpId: campaignId, atjId } }));
};
