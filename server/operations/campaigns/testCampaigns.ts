import type { Data } from '../cloud';
import { openTestPeople } from '../testPeople';

/** People who make campaigns, and what is stored of these. */
export const openTestCampaigns = () => {
  const people = openTestPeople();
  const { cloud, run } = people;
  return {
    ...people,
    getCampaign: async (id: string) => (await cloud.get(`campaigns/${id}`)) as Data,
    getRecord: async (uid: string, id: string) => (await cloud.get(`users/${uid}/campaigns/${id}`)) as Data,
    /** What the chat says, without the fields that every message has. */
    getReports: async (id: string) =>
      (await cloud.query({ from: `campaigns/${id}/messages`, orderBy: [['seq']] })).map(({ data }) => {
        const { type, player, to, text, targetPlayer } = data;
        const target = (targetPlayer as { id?: string } | undefined)?.id;
        return [type, player, ...(target ? [target] : []), ...(text === undefined ? [] : [text]), to];
      }),
    /** Gives the id. */
    create: async (owner: string, campaign: object = { name: 'Attic' }, copyFromCampaignId?: string) => {
      const made = await run(owner, 'CAMPAIGN_CREATE', { campaign, copyFromCampaignId });
      return (made as { campaignId: string }).campaignId;
    },
    add: (owner: string, campaignId: string, ...membersIds: string[]) =>
      run(owner, 'MEMBERS_ADD', { campaignId, membersIds }),
  };
};
