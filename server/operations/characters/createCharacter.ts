/*
 * Makes a character, or hands the same arguments to updateCharacter where the id already has a
 * record. The right to create is checked before any picture work and again inside the transaction,
 * since the campaign may change in between. The write itself is a function given to changeAvatar,
 * which calls it with the picture's address. Its result tells whether this call made the record or
 * came too late.
 */
import { ACTIONS } from '../../../src/messaging/permissions/actions';
import { applyDefaults } from '../../../src/messaging/sheets/changes';
import { settleSheet } from '../../../src/messaging/sheets/recalculation';
import { id, newId, optional, readArgs } from '../args';
import { getCampaign, needs } from '../campaigns/changeCampaign';
import type { Operation } from '../cloud';
import { characterPath } from '../paths';
import { changeAvatar } from '../pictures/avatars';
import { characterPictures } from '../pictures/files';
import { getItems } from './changeCharacter';
import { characterInfo, toPlayers } from './info';
import { writeNewCharacter } from './summary';
import { updateCharacter } from './updateCharacter';

/** Sent again, after its answer was lost or with what was typed meanwhile, it changes the character that is there. */
export const createCharacter: Operation = async (call, args) => {
  const { cloud, uid } = call;
  const {
    campaignId,
    characterId = call.id(),
    character,
  } = readArgs(args, { campaignId: id, characterId: optional(newId), character: characterInfo });
  const { name, color = 0, players = [], avatarUrl: given } = character;
  const mayCreate = needs(ACTIONS.CHARACTER.CREATE);
  mayCreate(await getCampaign(cloud, campaignId), uid);

  const path = characterPath(campaignId, characterId);
  // The raw args.character is passed on, because updateCharacter reads and checks it with
  // characterInfo by itself.
  if (await cloud.get(path))
    return updateCharacter(call, { campaignId, characterId, character: args.character });
  const write = (avatarUrl: string | null = null) =>
    cloud.transaction(async transaction => {
      const campaign = await getCampaign(transaction, campaignId);
      mayCreate(campaign, uid);
      // The look above was outside the transaction, so a second call may have written since. False
      // leads to the update at the end instead of overwriting that record.
      if (await transaction.get(path)) return false;
      const items = await getItems(transaction, campaignId);
      // Each character rolls what its defaults leave to dice.
      const sheet = settleSheet(items, applyDefaults(items, {}), {}, () => false);
      // Ids of people who are not in the campaign drop out here without a refusal.
      const info = { name, color, avatarUrl, players: toPlayers(players, campaign) };
      writeNewCharacter(transaction, campaign ?? { membersArray: [] }, {
        campaignId,
        characterId,
        uid,
        info,
        content: { sheet },
      });
      return true;
    });
  const avatar = { folder: characterPictures(campaignId), given, stored: null };
  // Else the first call was still at work, and made it meanwhile.
  const isMade = await changeAvatar(call, avatar, write);
  if (!isMade) await updateCharacter(call, { campaignId, characterId, character: args.character });
};
