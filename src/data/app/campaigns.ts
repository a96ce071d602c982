import { useMemo } from 'react';
import { useUserId } from '../../core/store';
import type { LiveMeta } from '../accessors/useListener';
import { isForbidden } from '../refs/cloudWrites';
import { useDocData } from './cloud';
import { deviceDb, syncDb } from './databases';
import type { Campaign, JoinRequest, Listing, UserCampaign } from './records';
import { fsAskingToJoin, fsCampaigns, fsLookingForPlayers, fsUserCampaigns } from './references';

type Id = string | null | undefined;

/** A campaign or private chat of this device. */
export const useCampaign = (campaignId: Id) => deviceDb.useDoc<Campaign>(fsCampaigns, campaignId);

/** One of the user's own join requests. */
export const useAskingToJoin = (atjId: Id) => deviceDb.useDoc<JoinRequest>(fsAskingToJoin, atjId);

/** A listing has the id of its campaign. */
export const useLookingForPlayers = (lfpId: Id) => syncDb.useDoc<Listing>(fsLookingForPlayers, lfpId);

const NO_LISTING: LiveMeta = { loading: false };

/**
 * Any listing as the server has it, also one that this device follows in no other way. One that its owner has taken off
 * and written anew is a draft, closed to everybody else: to them there is none.
 */
export const useLookingForPlayersRemote = (lfpId: Id) => {
  const [listing, meta] = useDocData<Listing>(lfpId && fsLookingForPlayers.doc(lfpId));
  return [listing, isForbidden(meta.error) ? NO_LISTING : meta] as const;
};

/** The user's own record of a campaign. */
export const useUserCampaign = (campaignId: Id) => {
  const me = useUserId();
  const campaigns = useMemo(() => me && fsUserCampaigns(me), [me]);
  return syncDb.useDoc<UserCampaign>(campaigns, campaignId);
};
