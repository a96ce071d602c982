/*
 * Files a request to join a listing and then notifies its host. One transaction reads the listing,
 * the user's record of that campaign and their unfinished requests, checks them, and writes the
 * new request; a refusal throws out of it. The transaction hands back the listing for the push
 * that follows, or undefined when there is nothing to tell.
 */
import omitBy from 'lodash/omitBy';
import {
  ATJ_STATUS,
  CANT_ASK_TO_JOIN_REASONS,
  FIELD_LIMITS,
  NOTIFICATION_TYPES,
} from '../../../src/core/constants';
import { ERROR_CODES } from '../../../src/core/errorCodes';
import { ASKING_TO_JOIN } from '../../../src/core/paths';
import { translate } from '../../../src/i18n/server';
import { getAtjPermissions } from '../../../src/messaging/listings/permissions';
import {
  cantAskToJoinReason,
  filterPendingAtj,
  type UserCampaignRecord,
} from '../../../src/messaging/listings/rules';
import { id, optional, readArgs, text } from '../args';
import { tell } from '../campaigns/changeCampaign';
import { type Operation, serverTime } from '../cloud';
import { requestPath, userCampaignPath } from '../paths';
import { sendPush } from '../push';
import { newRecord } from '../records';
import { checkIsBlocked } from '../users';
import { getListing } from './listing';
import { refuse, type StoredRequest } from './requests';

/** Asks the host of a listing for a place. A second press, before the first has shown its effect, changes nothing. */
export const askToJoin: Operation = async (call, args) => {
  const { cloud, uid } = call;
  const { lfpId, why = '' } = readArgs(args, {
    lfpId: id,
    why: optional(text(FIELD_LIMITS.ASKING_TO_JOIN_WHY)),
  });
  // Taken outside the transaction, since the push below names the same request.
  const atjId = call.id();
  const listing = await cloud.transaction(async transaction => {
    const listing = await getListing(transaction, lfpId);
    const userCampaign: UserCampaignRecord | undefined = await transaction.get(userCampaignPath(uid, lfpId));
    const found = await transaction.query({
      from: ASKING_TO_JOIN,
      where: [
        ['userId', '==', uid],
        ['done', '==', false],
      ],
    });
    // These are the user's unfinished requests for whatever campaign: the current one is picked
    // out below, and the limit looks at them together.
    const open = found.map(({ data }) => data as StoredRequest);
    const current = open.find(({ campaignId }) => campaignId === lfpId);
    // Undefined also keeps the host from getting a second push.
    if (current?.status === ATJ_STATUS.ASKED) return undefined;
    // The return matters only to the compiler, which then knows that there is a listing with an
    // owner; refuse itself throws.
    if (!listing?.owner || !getAtjPermissions(listing, current, userCampaign, uid).ASK_TO_JOIN)
      return refuse();
    const reason = cantAskToJoinReason(listing, userCampaign, filterPendingAtj(open), uid);
    if (reason === CANT_ASK_TO_JOIN_REASONS.MAX_REACHED) refuse(ERROR_CODES.ZUND_MAX_LIMIT_REACHED);
    if (await checkIsBlocked(transaction, uid, listing.owner)) refuse(ERROR_CODES.ZUND_USER_BLOCKED);
    // The request keeps the listing as it is now, without the names that begin with an underscore,
    // such as _deleted.
    transaction.set(
      requestPath(atjId),
      newRecord({
        userId: uid,
        ownerId: listing.owner,
        campaignId: lfpId,
        why,
        status: ATJ_STATUS.ASKED,
        done: false,
        askedAt: serverTime,
        lfp: omitBy(listing, (_, name) => name.startsWith('_')),
      }),
    );
    return listing;
  });
  if (!listing?.owner) return;

  const { owner, name: campaignName } = listing;
  // A function, because the text depends on a locale given later. With why 'Me!' the body is
  // 'Me!'; with an empty one it is translated.
  const write = (locale?: string) => ({
    title: translate(locale, 'server:notifications.playerAskingToJoinRequest.title', { campaignName }),
    body: why || translate(locale, 'server:notifications.playerAskingToJoinRequest.bodyEmpty'),
  });
  const data = { type: NOTIFICATION_TYPES.ASKED_TO_JOIN, campaignId: lfpId, atjId };
  await tell(() => sendPush(cloud, owner, write, { data }));
};
