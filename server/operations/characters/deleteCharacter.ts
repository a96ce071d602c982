import { ACTIONS } from '../../../src/messaging/permissions/actions';
import { id, readArgs } from '../args';
import type { Operation } from '../cloud';
import { characterPath } from '../paths';
import { deletion } from '../records';
import { openCharacter } from './changeCharacter';
import { writeSummary } from './summary';

/** The campaign goes on naming it, and its picture stays: old messages show both. */
export const deleteCharacter: Operation = async ({ cloud, uid }, args) => {
  const place = readArgs(args, { campaignId: id, characterId: id });
  const path = characterPath(place.campaignId, place.characterId);
  await cloud.transaction(async transaction => {
    const stored = await transaction.get(path);
    // Sent again, after its answer was lost.
    if (stored?._deleted && stored._changeUserId === uid) return;
    await openCharacter(transaction, uid, place, ACTIONS.CHARACTER.DELETE);
    transaction.update(path, deletion({ _changeUserId: uid }));
    writeSummary(transaction, place, { deleted: true });
  });
};
