import { useMemo } from 'react';
import { CHAT_STATUS } from '../../core/chatEnums';
import firebase from '../../core/cloud';
import { REMOTE_CONFIG } from '../../core/constants';
import { useUserId } from '../../core/store';
import { deviceDb, fsChats } from '../../data/app';
import { OP } from '../../data/db/vocabulary';
import type { Maybe } from '../permissions/roles';
import { getLfpPermissions } from './permissions';
import { checkIsLfpLimitReached, type ListingRecord } from './rules';

/** What the signed-in user may do with a listing. */
export const useLfpPermissions = (listing: Maybe<ListingRecord>) => {
  const userId = useUserId();
  return useMemo(() => getLfpPermissions(listing, userId), [listing, userId]);
};

const listedCampaigns = fsChats
  .where('lookingForPlayers', OP.EQUAL, true)
  .where('status', OP.NOT_EQUAL, CHAT_STATUS.DELETED);

/** Whether the user has listed as many campaigns as anybody may. */
export const useLookingForPlayersLimitReached = () => {
  const [count = 0] = deviceDb.useCollectionCountLocal(listedCampaigns);
  return checkIsLfpLimitReached(count);
};

/** As the remote configuration has it at each drawing. */
export const useRequirePhoneToEnableLfp = () =>
  firebase.remoteConfig().getValue(REMOTE_CONFIG.REQUIRE_PHONE_TO_ENABLE_LFP).asBoolean();
