import { useMemo } from 'react';
import firebase from '../../core/cloud';
import { REMOTE_CONFIG } from '../../core/constants';
import { useUserId } from '../../core/store';
import type { Maybe } from '../permissions/roles';
import { getLfpPermissions } from './permissions';
import type { ListingRecord } from './rules';

/** What the signed-in user may do with a listing. */
export const useLfpPermissions = (listing: Maybe<ListingRecord>) => {
  const userId = useUserId();
  return useMemo(() => getLfpPermissions(listing, userId), [listing, userId]);
};

/** As the remote configuration has it at each drawing. */
export const useRequirePhoneToEnableLfp = () =>
  firebase.remoteConfig().getValue(REMOTE_CONFIG.REQUIRE_PHONE_TO_ENABLE_LFP).asBoolean();
