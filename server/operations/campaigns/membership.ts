import omit from 'lodash/omit';
import type { SystemType } from '../../../src/core/constants';
import { CHARACTERS } from '../../../src/core/paths';
import type { Flags } from '../../../src/core/records';
import { isCharacterPlayer } from '../../../src/messaging/permissions/roles';
import { changeCharacter } from '../characters/changeCharacter';
import { type Call, erase, serverTime, type Transaction, union, without } from '../cloud';
import { campaignPath, userCampaignPath } from '../paths';
import { changes, newRecord } from '../records';
import type { StoredCampaign } from './changeCampaign';

/**
 * Who belongs to a campaign stands in two places, the campaign's `membersArray` and the user's own record of it. Both
 * change in one commit: a device that gets one without the other shows no chat, or a chat with rights that are gone.
 */

/** `initialSeq` is the first message of the user's stay. Who comes back finds their macros and settings again. */
export const writeMembership = (
  transaction: Transaction,
  campaignId: string,
  userId: string,
  initialSeq: number,
) => {
  const here = { initialSeq, removedAt: erase, removedType: erase, campaign: erase };
  transaction.set(userCampaignPath(userId, campaignId), newRecord({ protected: here }), true);
};

export const writeMembers = (transaction: Transaction, campaignId: string, userIds: string[]) =>
  transaction.update(campaignPath(campaignId), changes({ membersArray: union(...userIds) }));

/** The user keeps the campaign as it was while they belonged to it: their rights in the chat's past come from there. */
export const endMembership = (
  transaction: Transaction,
  campaignId: string,
  campaign: StoredCampaign,
  userId: string,
  removedType: SystemType,
) => {
  const gone = { removedAt: serverTime, removedType, campaign };
  transaction.set(userCampaignPath(userId, campaignId), changes({ _deleted: false, protected: gone }), true);
};

/** Takes a user out of a campaign and of all its characters. Reads before it writes. */
export const removeUser = async (
  call: Pick<Call, 'id' | 'uid'>,
  transaction: Transaction,
  campaignId: string,
  campaign: StoredCampaign,
  userId: string,
  removedType: SystemType,
) => {
  const player = `players.${userId}`;
  const path = campaignPath(campaignId);
  const characters = await transaction.query({
    from: `${path}/${CHARACTERS}`,
    where: [[player, '==', true]],
  });
  const summaries = Object.keys(campaign.characters ?? {}).filter(id =>
    isCharacterPlayer(campaign, userId, id),
  );
  endMembership(transaction, campaignId, campaign, userId, removedType);
  transaction.update(
    path,
    changes({
      membersArray: without(userId),
      ...(campaign.coGMs?.[userId] && { [`coGMs.${userId}`]: erase }),
      ...Object.fromEntries(summaries.map(id => [`characters.${id}.${player}`, erase])),
    }),
  );
  for (const { id: characterId, data: before } of characters) {
    const players = omit(before.players as Flags, userId);
    changeCharacter(call, transaction, {
      campaignId,
      characterId,
      before,
      changed: { players },
      userId: call.uid,
    });
  }
};
