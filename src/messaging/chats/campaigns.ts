/** The campaigns and private chats of this device, as the server last sent them. Screens read them from here. */
import { getSyncTimestamp } from '../../core/clock';
import { CAMPAIGN_LOCAL_STATUS, type CampaignLocalStatus } from '../../core/fields';
import { CAMPAIGNS } from '../../core/paths';
import { checkPrivateChat } from '../../core/privateChat';
import { createQueue } from '../../core/queue';
import { deviceDb, fsChats, updateChatName } from '../../data/app';
import type { Campaign } from '../../data/app/records';
import type { Patch } from '../../data/refs/fields';

/** Features only read them. */
const rows = deviceDb.collection<Campaign>(CAMPAIGNS);

export const getCampaign = (campaignId: string): Promise<Campaign | undefined> => rows.doc(campaignId).get();

/** What the user has left, and what its owner has deleted, can still be read on this device. */
export const checkCampaignIsDeleted = (campaign: Pick<Campaign, 'localStatus'> | null | undefined) =>
  campaign?.localStatus === CAMPAIGN_LOCAL_STATUS.DELETED;

/** The scripted campaign with which every account begins. */
export const checkIsCampaignTutorial = (campaign: Pick<Campaign, 'protected'> | null | undefined) =>
  !!campaign?.protected?.tutorial;

interface Arrived {
  campaign: Campaign;
  localStatus?: CampaignLocalStatus;
}

const isLater = (one: unknown, other: unknown) => Number(one ?? 0) > Number(other ?? 0);

/** A row is read and then written: two writers at once would undo each other. */
const inTurn = createQueue();

/**
 * Stores campaigns whole, in one write, and names their chats after them. The same campaign comes on several roads, from
 * the query of the user's campaigns and as the copy that a removed member keeps: an older one changes nothing any more.
 */
export const setCampaigns = async (arrived: Arrived[]) => {
  const stored = await inTurn(async () => {
    const known = await rows.getList(arrived.map(({ campaign }) => campaign.key));
    const fresh = arrived.flatMap(({ campaign, localStatus }, i) => {
      const row = known[i];
      if (campaign._savedAt && isLater(row?._savedAt, campaign._savedAt)) return [];
      const isQuieter = isLater(row?.lastActiveAt, campaign.lastActiveAt);
      return [
        {
          ...campaign,
          localStatus: localStatus ?? row?.localStatus,
          lastActiveAt: isQuieter ? row?.lastActiveAt : campaign.lastActiveAt,
        },
      ];
    });
    const batch = rows.batch();
    for (const campaign of fresh) batch.set(campaign.key, campaign);
    await batch.commit();
    return fresh;
  });
  const chats = await fsChats.getList(stored.map(({ key }) => key));
  await Promise.all(
    stored.map(async ({ key, name }, i) => {
      const chat = chats[i];
      const isNamed = name !== undefined && !checkPrivateChat(key);
      if (chat && isNamed && chat.name !== name) await updateChatName(key, name);
    }),
  );
};

export const setCampaign = (
  campaignId: string,
  campaign: Partial<Campaign>,
  localStatus?: CampaignLocalStatus,
) => setCampaigns([{ campaign: { ...campaign, key: campaignId }, localStatus }]);

/** Writes into a row that exists. The time of the last activity never moves back. */
export const updateCampaign = (campaignId: string, patch: Patch<Campaign>) =>
  inTurn(async () => {
    const row = await getCampaign(campaignId);
    if (!row) return;
    const { lastActiveAt, ...rest } = patch;
    await rows.update(campaignId, isLater(row.lastActiveAt, lastActiveAt) ? rest : { ...patch });
  });

export const updateCampaignLastActiveAt = (campaignId: string, lastActiveAt = getSyncTimestamp()) =>
  updateCampaign(campaignId, { lastActiveAt });
