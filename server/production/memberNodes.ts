import { CAMPAIGNS, USERS } from '../../src/core/paths';
import { checkPrivateChat } from '../../src/core/privateChat';
import { type Cloud, Computed, type Data } from '../operations/cloud';
import { campaignPath, memberNode, userCampaignPath } from '../operations/paths';

/** `campaigns/c1` and `users/anna/campaigns/c1` tell whose membership a write may have changed. */
const findMembers = (path: string, data?: Data): [campaignId: string, userId: string][] => {
  const [first, id = '', below, inner = '', ...deeper] = path.split('/');
  if (deeper.length) return [];
  if (first === USERS && below === CAMPAIGNS && !data) return [[inner, id]];
  const given = data?.membersArray;
  const members: unknown = given instanceof Computed ? given.value : given;
  if (first !== CAMPAIGNS || below || !Array.isArray(members)) return [];
  return members.map(userId => [id, String(userId)]);
};

/**
 * Keeps a copy of who belongs to a campaign where the cloud's access rules for nodes can see it. It is written before the
 * operation answers, from what is stored by then: of two changes at once neither can leave an old state behind.
 */
export const withMemberNodes = (cloud: Cloud): Cloud => {
  const copy = async (changed: [campaignId: string, userId: string][]) => {
    const nodes = changed.map(async ([campaignId, userId]) => {
      const [campaign, own] = await Promise.all([
        cloud.get(campaignPath(campaignId)),
        cloud.get(userCampaignPath(userId, campaignId)),
      ]);
      const isMember = (campaign?.membersArray as string[] | undefined)?.includes(userId);
      return [memberNode(campaignId, userId), isMember || (own ? false : null)] as const;
    });
    await cloud.realtime.update(Object.fromEntries(await Promise.all(nodes)));
  };

  return {
    ...cloud,
    transaction: async run => {
      let changed: [campaignId: string, userId: string][] = [];
      const result = await cloud.transaction(transaction => {
        changed = [];
        const note = (path: string, data?: Data) => {
          changed.push(...findMembers(path, data).filter(([campaignId]) => !checkPrivateChat(campaignId)));
        };
        return run({
          ...transaction,
          set: (path, data, merge) => {
            note(path, data);
            transaction.set(path, data, merge);
          },
          update: (path, changes) => {
            note(path, changes);
            transaction.update(path, changes);
          },
          remove: path => {
            note(path);
            transaction.remove(path);
          },
        });
      });
      if (changed.length) await copy(changed);
      return result;
    },
  };
};
