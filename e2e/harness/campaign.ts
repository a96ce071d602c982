import { openHostData } from '../../server/hostData';
import type { Call, Data } from '../../server/operations/cloud';
import { grouped } from '../../server/operations/index';
import { openMessages } from '../../server/operations/messages/numbering';
import type { GroupedType } from '../../src/core/groupedTypes';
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

/** Runs one of the server's operations in the name of a user. */
export const callAs = (world: World, uid: string, operation: GroupedType, args: Data) =>
  withHost(world, host => runAs(host, uid, operation, args));

const runAs = async ({ cloud }: Host, uid: string, operation: GroupedType, args: Data) => {
  const call: Call = { cloud, uid, now: () => new Date(), id: generateFirestoreId, isDev: true };
  return await grouped[operation]?.(call, args);
};

const createOn = async (host: Host, name: string, ownerId: string, membersIds: string[]) => {
  const find = () =>
    host.cloud.query({
      from: 'campaigns',
      where: [
        ['owner', '==', ownerId],
        ['name', '==', name],
      ],
    });
  // There may be others of this name.
  const known = new Set((await find()).map(({ id }) => id));
  await runAs(host, ownerId, 'CAMPAIGN_CREATE', { campaign: { name } });
  const campaign = (await find()).find(({ id }) => !known.has(id));
  if (!campaign) throw new Error(`No campaign ${name}`);
  if (membersIds.length) await runAs(host, ownerId, 'MEMBERS_ADD', { campaignId: campaign.id, membersIds });
  return campaign.id;
};

/** Gives the id. */
export const createCampaign = (world: World, name: string, ownerId: string, ...membersIds: string[]) =>
  withHost(world, host => createOn(host, name, ownerId, membersIds));

/** Gives the ids. */
export const createCampaigns = (world: World, names: string[], ownerId: string, ...membersIds: string[]) =>
  withHost(world, async host => {
    const ids: string[] = [];
    for (const name of names) ids.push(await createOn(host, name, ownerId, membersIds));
    return ids;
  });

/** By the campaign's owner. Gives the id. */
export const createCharacter = (
  world: World,
  campaignId: string,
  character: { name: string; players?: object },
) =>
  withHost(world, async host => {
    const owner = String((await host.cloud.get(`campaigns/${campaignId}`))?.owner);
    await runAs(host, owner, 'CHARACTER_CREATE', { campaignId, character });
    const characters = await host.cloud.query({
      from: `campaigns/${campaignId}/characters`,
      where: [['name', '==', character.name]],
    });
    const [created] = characters;
    if (!created) throw new Error(`No character ${character.name}`);
    return created.id;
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
