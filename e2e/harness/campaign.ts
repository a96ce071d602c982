import { openHostData } from '../../server/hostData';
import type { Call, Data } from '../../server/operations/cloud';
import { grouped } from '../../server/operations/index';
import { openMessages } from '../../server/operations/messages/numbering';
import { generateFirestoreId } from '../../src/core/ids';
import type { World } from './world';

type Host = ReturnType<typeof openHostData>;

/** Works on the server's data beside the running server, which tells everybody who listens. */
export const withHost = async <T>({ dataFolder }: World, work: (host: Host) => Promise<T>) => {
  const host = openHostData(dataFolder);
  try {
    return await work(host);
  } finally {
    host.close();
  }
};

/** By the server's own operations, as its owner. Gives the id. */
export const createCampaign = (world: World, name: string, ownerId: string, ...membersIds: string[]) =>
  withHost(world, async ({ cloud }) => {
    const call: Call = { cloud, uid: ownerId, now: () => new Date(), id: generateFirestoreId, isDev: true };
    const run = (operation: string, args: Data) => grouped[operation]?.(call, args);
    await run('CAMPAIGN_CREATE', { campaign: { name } });
    const [campaign] = await cloud.query({
      from: 'campaigns',
      where: [
        ['owner', '==', ownerId],
        ['name', '==', name],
      ],
    });
    if (!campaign) throw new Error(`No campaign ${name}`);
    if (membersIds.length) await run('MEMBERS_ADD', { campaignId: campaign.id, membersIds });
    return campaign.id;
  });

/** Stores messages as if they had been sent one after the other. */
export const writeMessages = (
  world: World,
  campaignId: string,
  { from, to, texts }: { from: string; to: string[]; texts: string[] },
) =>
  withHost(world, async ({ cloud }) => {
    for (const text of texts) {
      await cloud.transaction(async transaction => {
        const messages = await openMessages(transaction, campaignId);
        messages.add(generateFirestoreId(), { player: from, to, text });
      });
    }
  });
