/** The campaigns and private chats of this device, as the server last sent them. Screens read them from here. */
import { getSyncTimestamp } from '../../core/clock';
import type { CampaignLocalStatus } from '../../core/fields';
import { checkPrivateChat } from '../../core/privateChat';
import { fsCampaigns, updateChatName } from '../../data/app';
import type { Campaign } from '../../data/app/records';
import { createQueue } from '../../data/local/driver/queue';

export const getCampaign = async (campaignId: string) =>
  (await fsCampaigns.doc(campaignId).get()) as Campaign | undefined;

interface Arrived {
  campaign: Campaign;
  localStatus?: CampaignLocalStatus;
}

const isLater = (one: Date | undefined, other: Date | undefined) => Number(one ?? 0) > Number(other ?? 0);

/** A row is read and then written: two writers at once would undo each other. */
const inTurn = createQueue();

/**
 * Stores campaigns whole, in one write, and names their chats after them. The same campaign comes on several roads, from
 * the query of the user's campaigns and as the copy that a removed member keeps: an older one changes nothing any more.
 */
export const setCampaigns = async (arrived: Arrived[]) => {
  const kept = await inTurn(async () => {
    const rows = (await fsCampaigns.getList(arrived.map(({ campaign }) => campaign.key))) as (
      | Campaign
      | undefined
    )[];
    const batch = fsCampaigns.batch();
    const fresh = arrived.filter(
      ({ campaign }, i) =>
        !campaign._savedAt || !isLater(rows[i]?._savedAt as Date, campaign._savedAt as Date),
    );
    for (const { campaign, localStatus } of fresh) {
      const row = rows[arrived.findIndex(one => one.campaign === campaign)];
      const lastActiveAt = isLater(row?.lastActiveAt, campaign.lastActiveAt)
        ? row?.lastActiveAt
        : campaign.lastActiveAt;
      batch.set(campaign.key, { ...campaign, localStatus: localStatus ?? row?.localStatus, lastActiveAt });
    }
    await batch.commit();
    return fresh;
  });
  await Promise.all(
    kept.map(({ campaign: { key, name } }) =>
      checkPrivateChat(key) || name === undefined ? undefined : updateChatName(key, name),
    ),
  );
};

export const setCampaign = (
  campaignId: string,
  campaign: Partial<Campaign>,
  localStatus?: CampaignLocalStatus,
) => setCampaigns([{ campaign: { ...campaign, key: campaignId }, localStatus }]);

/** Writes into a row that exists. The time of the last activity never moves back. */
export const updateCampaign = (campaignId: string, patch: Partial<Campaign>) =>
  inTurn(async () => {
    const row = await getCampaign(campaignId);
    if (!row) return;
    const { lastActiveAt, ...rest } = patch;
    await fsCampaigns.update(campaignId, isLater(row.lastActiveAt, lastActiveAt) ? rest : { ...patch });
  });

export const updateCampaignLastActiveAt = (campaignId: string, lastActiveAt = getSyncTimestamp()) =>
  updateCampaign(campaignId, { lastActiveAt });
