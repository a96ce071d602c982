import type { Data } from '../cloud';
import { openTestPeople } from '../testPeople';

export const LISTING = {
  type: 'rpg',
  description: 'Dust and spiders',
  language: 'English',
  rpg: null,
  timezone: null,
  playerSlots: 4,
  newPlayers: false,
  mature: false,
};

/** People who list campaigns and ask to join those of others. */
export const openTestListings = () => {
  const people = openTestPeople();
  const { cloud, run } = people;
  const create = async (owner: string, name: string) => {
    const made = await run(owner, 'CAMPAIGN_CREATE', { campaign: { name } });
    return (made as { campaignId: string }).campaignId;
  };
  const save = (owner: string, lfpId: string, enabled: boolean, changes: object = {}) =>
    run(owner, 'LFP_UPDATE', { lfpId, lfp: { ...LISTING, enabled, ...changes } });
  const getRequests = async (campaignId: string) =>
    (await cloud.query({ from: 'askingToJoin', where: [['campaignId', '==', campaignId]] })).map(
      ({ id, data }): Data & { id: string } => ({ ...data, id }),
    );
  return {
    ...people,
    create,
    save,
    /** Gives the id of the new campaign, and so of its listing. */
    list: async (owner: string, name: string) => {
      const id = await create(owner, name);
      await save(owner, id, true);
      return id;
    },
    getListing: async (id: string) => (await cloud.get(`lookingForPlayers/${id}`)) as Data,
    getRequests,
    /** Gives the request's id. */
    ask: async (uid: string, lfpId: string, why?: string) => {
      await run(uid, 'LFP_ASK_TO_JOIN', { lfpId, why });
      return (await getRequests(lfpId)).find(({ userId, done }) => userId === uid && !done)?.id ?? '';
    },
  };
};
