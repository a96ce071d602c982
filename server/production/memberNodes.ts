import isEqual from 'lodash/isEqual';
import { CAMPAIGNS, USERS } from '../../src/core/paths';
import { checkPrivateChat } from '../../src/core/privateChat';
import { type Cloud, Computed, type Data } from '../operations/cloud';
import { campaignPath, memberNode, userCampaignPath } from '../operations/paths';
import { watchWrites } from './watchWrites';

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
 * operation answers, and again until it is what is stored: of two changes at once neither leaves an old state behind.
 */
export const withMemberNodes = (cloud: Cloud): Cloud => {
  const readMember = async ([campaignId, userId]: [campaignId: string, userId: string]) => {
    const [campaign, own] = await Promise.all([
      cloud.get(campaignPath(campaignId)),
      cloud.get(userCampaignPath(userId, campaignId)),
    ]);
    const isMember = (campaign?.membersArray as string[] | undefined)?.includes(userId);
    return [memberNode(campaignId, userId), isMember || (own ? false : null)] as const;
  };

  return watchWrites(cloud, async writes => {
    const changed = writes
      .flatMap(({ path, data }) => findMembers(path, data))
      .filter(([campaignId]) => !checkPrivateChat(campaignId));
    let written: Data = {};
    for (;;) {
      const nodes = Object.fromEntries(await Promise.all(changed.map(readMember)));
      if (isEqual(nodes, written)) return;
      await cloud.realtime.update(nodes);
      written = nodes;
    }
  });
};
