/*
 * Builds the parts of a listing that come from its campaign and its host, with a fallback for
 * absent values.
 */
import type { StoredCampaign } from '../campaigns/changeCampaign';
import type { getUser } from '../users';

// A listing repeats what its card shows and its search compares.

export const getCampaignCopy = (campaign: StoredCampaign | undefined) => ({
  name: campaign?.name ?? '',
  avatarUrl: campaign?.avatarUrl ?? null,
  membersCount: campaign?.membersArray.length ?? 0,
});

/**
 * Without a creation time the date is the start of 1970.
 */
export const getHostCopy = (host: Awaited<ReturnType<typeof getUser>>) => ({
  ownerCreatedAt: new Date(host?.protected?.createdAt ?? 0),
  ownerAlignmentLc: host?.protected?.alignment?.lc ?? 0,
  ownerAlignmentGe: host?.protected?.alignment?.ge ?? 0,
});
