import { fsInvites, syncDb, useCampaign } from '../../data/app';

/** The campaign's current invitation, as the server has it; nothing is read before there is a first one. */
export const useCampaignInviteByLink = (campaignId: string) => {
  const [campaign] = useCampaign(campaignId);
  const inviteId = campaign?.inviteId;
  const [invite, meta] = syncDb.useDocRemote(inviteId && fsInvites, inviteId);
  return [invite, { ...meta, loading: !!inviteId && meta.loading }] as const;
};
