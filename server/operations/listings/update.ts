import isEqual from 'lodash/isEqual';
import pick from 'lodash/pick';
import {
  FIELD_LIMITS,
  getListingWaits,
  LFP_TYPES,
  MAX_VALUES,
  REMOTE_CONFIG,
} from '../../../src/core/constants';
import { ERROR_CODES } from '../../../src/core/errorCodes';
import { LOOOKING_FOR_PLAYERS } from '../../../src/core/paths';
import { checkIsLfpDisabledWaiting, checkIsLfpLimitReached } from '../../../src/messaging/listings/rules';
import { ACTIONS } from '../../../src/messaging/permissions/actions';
import { checkUserCanEnableLFP, getUserPermissions } from '../../../src/messaging/permissions/users';
import { flag, id, number, oneOf, optional, readArgs, refuseArgument, text, whole } from '../args';
import { getCampaign, needs, type StoredCampaign } from '../campaigns/changeCampaign';
import { type Call, erase, type Operation, Refusal, serverTime, type Transaction } from '../cloud';
import { listingPath } from '../paths';
import { newRecord } from '../records';
import { getPrivateUser, getUser } from '../users';
import { getCampaignCopy, getHostCopy } from './copies';
import { type OpenedListing, openListing } from './listing';

const written = (limit: number) => (given: unknown, name: string) =>
  text(limit)(given, name) || refuseArgument(`The ${name} is missing.`);

const listingInfo = (given: unknown) => {
  const { timezone, timezoneOffset, ...info } = readArgs(given, {
    type: oneOf(LFP_TYPES),
    description: written(FIELD_LIMITS.LFP_DESCRIPTION),
    language: written(FIELD_LIMITS.LFP_FIELDS),
    rpg: optional(text(FIELD_LIMITS.LFP_FIELDS)),
    timezone: optional(text(FIELD_LIMITS.LFP_FIELDS)),
    timezoneOffset: optional(number),
    playerSlots: whole(1, MAX_VALUES.MEMBERS_PER_CAMPAIGN - 1),
    newPlayers: optional(flag),
    mature: optional(flag),
    enabled: flag,
  });
  return {
    ...info,
    rpg: info.rpg || null,
    newPlayers: !!info.newPlayers,
    mature: !!info.mature,
    timezone: timezone || null,
    // A listing that names no zone must not be found by one.
    timezoneOffset: (timezone && timezoneOffset) ?? null,
  };
};

const refuse = (code: string): never => {
  throw new Refusal('failed-precondition', code);
};

/** What stands between a draft and the search. */
const checkCanList = async (
  { cloud, uid, now, isDev }: Call,
  transaction: Transaction,
  campaign: StoredCampaign | undefined,
  { listing }: OpenedListing,
) => {
  const [user, own, needsPhone] = await Promise.all([
    getUser(cloud, uid),
    getPrivateUser(cloud, uid),
    cloud.setting(REMOTE_CONFIG.REQUIRE_PHONE_TO_ENABLE_LFP),
  ]);
  if ((own?.protected?.banLFPUntil ?? 0) > now().getTime()) refuse(ERROR_CODES.ZUND_BANNED_FROM_LFP);
  if (!checkUserCanEnableLFP(user, needsPhone.asBoolean())) refuse(ERROR_CODES.ZUND_NOT_ALLOWED);
  needs(ACTIONS.CAMPAIGN.ENABLE_LFP)(campaign, uid);
  const { LFP_RELIST_TIME_MINUTES } = getListingWaits(isDev);
  if (checkIsLfpDisabledWaiting(listing, now(), LFP_RELIST_TIME_MINUTES)) {
    refuse(ERROR_CODES.ZUND_LFP_DISABLED_RECENTLY);
  }
  const listed = await transaction.query({
    from: LOOOKING_FOR_PLAYERS,
    where: [
      ['owner', '==', uid],
      ['enabled', '==', true],
      ['_deleted', '==', false],
    ],
  });
  if (checkIsLfpLimitReached(listed.length)) refuse(ERROR_CODES.ZUND_MAX_LIMIT_REACHED);
};

/** Saves a draft, lists a campaign, updates its listing or takes it off: `enabled` says what the owner wants. */
export const updateListing: Operation = async (call, args) => {
  const { cloud, uid } = call;
  const { lfpId, lfp } = readArgs(args, { lfpId: id, lfp: listingInfo });
  const { enabled, ...content } = lfp;
  await cloud.transaction(async transaction => {
    const campaign = await getCampaign(transaction, lfpId);
    needs(ACTIONS.CAMPAIGN.EDIT_LFP)(campaign, uid);
    const opened = await openListing(transaction, lfpId);
    const { listing, isListed } = opened;
    const host = await getUser(cloud, uid);
    // Moderators may have given it this type: its host can still take it off.
    const isNewErp = lfp.type === LFP_TYPES.ERP && (enabled || listing?.type !== LFP_TYPES.ERP);
    if (isNewErp && !getUserPermissions(host).CAN_ERP) refuse(ERROR_CODES.ZUND_NOT_ALLOWED);
    if (enabled && !isListed) await checkCanList(call, transaction, campaign, opened);

    const copies = { ...getCampaignCopy(campaign), ...getHostCopy(host), owner: uid };
    const all = { ...content, ...copies, enabled };
    if (!listing) {
      transaction.set(listingPath(lfpId), newRecord({ ...all, ...(enabled && { enabledAt: serverTime }) }));
      return;
    }
    // Whoever has seen a listing may go on reading it, but not what is written into it afterwards.
    const isDraft = !enabled && !isEqual(pick(listing, Object.keys(content)), content);
    const enabledAt = enabled && !isListed ? serverTime : isDraft ? erase : undefined;
    const changed = { ...all, ...(enabledAt && { enabledAt }) };
    if (isListed && !enabled) opened.end(changed);
    else opened.update(changed);
  });
};
