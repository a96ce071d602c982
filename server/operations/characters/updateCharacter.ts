/*
 * Changes a character's name, color, picture and players, in its record and in the campaign's
 * summary at once. The first opening checks the right to edit and finds the stored picture for
 * changeAvatar. That function calls write with the address to store, and the transaction opens the
 * character again, so the change rests on its present state.
 */
import omitBy from 'lodash/omitBy';
import { ACTIONS } from '../../../src/messaging/permissions/actions';
import { id, readArgs } from '../args';
import type { Operation } from '../cloud';
import { changeAvatar } from '../pictures/avatars';
import { characterPictures } from '../pictures/files';
import { changeCharacter, openCharacter } from './changeCharacter';
import type { StoredCharacter } from './changeLog';
import { characterInfo, toPlayers } from './info';
import { type Info, writeSummary } from './summary';

const { ASSIGN, EDIT } = ACTIONS.CHARACTER;

export const updateCharacter: Operation = async (call, args) => {
  const { cloud, uid } = call;
  const { campaignId, characterId, character } = readArgs(args, {
    campaignId: id,
    characterId: id,
    character: characterInfo,
  });
  const { players, avatarUrl: given, ...texts } = character;
  const place = { campaignId, characterId };
  const { avatarUrl: stored } = (await openCharacter(cloud, uid, place, EDIT)).character;
  const write = (avatarUrl: string | null | undefined) =>
    cloud.transaction(async transaction => {
      const { campaign, character: before, may } = await openCharacter(transaction, uid, place, EDIT);
      // Players send the whole map too, which is not theirs to change.
      const assigned = players && may[ASSIGN] ? toPlayers(players, campaign) : undefined;
      // What is undefined was not sent or is not allowed, and stays as stored. Null must pass,
      // since it stands for having no picture. Without this step an undefined value would make the
      // write fail.
      const info: Info = omitBy({ ...texts, avatarUrl, players: assigned }, value => value === undefined);
      changeCharacter(call, transaction, {
        ...place,
        before,
        changed: info as Partial<StoredCharacter>,
        userId: uid,
      });
      writeSummary(transaction, place, info);
    });
  await changeAvatar(call, { folder: characterPictures(campaignId), given, stored }, write);
};
