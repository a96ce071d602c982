/*
 * Copies a character under a new id, with a numbered name and its own copy of the picture file.
 * Rights and an earlier result are looked up first, then the file is copied, and the transaction
 * looks up both again before it writes. Files are not part of the transaction, so a copied picture
 * that no record came to use is removed at the end.
 */
import pick from 'lodash/pick';
import { FIELD_LIMITS } from '../../../src/core/constants';
import { ACTIONS } from '../../../src/messaging/permissions/actions';
import { id, newId, optional, readArgs } from '../args';
import type { Data, Operation } from '../cloud';
import { characterPath } from '../paths';
import { characterPictures, copyPicture, linkedPicture } from '../pictures/files';
import { openCharacter } from './changeCharacter';
import { writeNewCharacter } from './summary';

const CONTENT = ['sheet', 'inventory', 'inventoryOrder'];

/** "Orc", "Orc 2", "Orc 3": the first that is free. */
const numberName = (name: string, taken: Set<string | undefined>) => {
  // A number at the end is taken off first, so a copy of "Orc 2" is tried as "Orc 2", then "Orc
  // 3", and not as "Orc 2 2". A name such as "7" has no base before the number and stays whole.
  const [, base = name] = /^(.*\S) \d+$/.exec(name) ?? [];
  for (let number = 2; ; number++) {
    const end = ` ${number}`;
    // The base gives way to the number: " 10" takes three characters, so the base is cut to the
    // limit less three. A space left at the cut is trimmed, or two would stand in a row.
    const numbered = base.slice(0, FIELD_LIMITS.CHARACTER_NAME - end.length).trimEnd() + end;
    if (!taken.has(numbered)) return numbered;
  }
};

/**
 * A copy with sheet, inventory and picture, which nobody plays yet. Gives its record. Sent again under the same id, after its
 * answer was lost, it makes no second one.
 */
export const duplicateCharacter: Operation = async (call, args) => {
  const { cloud, uid } = call;
  const { copyId: given = call.id(), ...place } = readArgs(args, {
    campaignId: id,
    characterId: id,
    copyId: optional(newId),
  });
  const { campaignId } = place;
  const open = (reader: Pick<typeof cloud, 'get' | 'query'>) =>
    openCharacter(reader, uid, place, ACTIONS.CHARACTER.CREATE);
  // Who has deleted the first copy meanwhile wants another.
  const isDeleted = (await cloud.get(characterPath(campaignId, given)))?._deleted;
  const copyId = isDeleted ? call.id() : given;
  const path = characterPath(campaignId, copyId);
  const findMade = async (reader: Pick<typeof cloud, 'get'>) => {
    const made = await reader.get(path);
    return made && { key: copyId, ...pick(made, ['name', 'color', 'avatarUrl', 'players', ...CONTENT]) };
  };

  // Opening comes before the look for an earlier copy, so that its record is not given to somebody
  // without the right.
  const { avatarUrl: picture } = (await open(cloud)).character;
  const earlier = await findMade(cloud);
  if (earlier) return earlier;
  const avatarUrl = await copyPicture(call, linkedPicture(picture), characterPictures(campaignId));
  let copy: Data | undefined;
  try {
    copy = await cloud.transaction(async transaction => {
      const { campaign, character } = await open(transaction);
      // The first call was still at work.
      const meanwhile = await findMade(transaction);
      if (meanwhile) return meanwhile;
      // These names come from the campaign's summaries, where deleted characters stay, so their
      // numbers are not used again.
      const names = Object.values(campaign.characters ?? {}).map(one => one?.name ?? undefined);
      const info = {
        ...pick(character, ['color']),
        name: numberName(character.name ?? '', new Set(names)),
        avatarUrl,
        players: {},
      };
      const content = pick(character, CONTENT);
      writeNewCharacter(transaction, campaign, { campaignId, characterId: copyId, uid, info, content });
      return { key: copyId, ...info, ...content };
    });
    return copy;
  } finally {
    const copied = linkedPicture(avatarUrl);
    // After a failure copy is undefined, and after a rival's success it names another picture; in
    // both cases the file goes. Only when the record written here is returned do the addresses
    // match.
    if (copied && copy?.avatarUrl !== avatarUrl) await cloud.files.remove(copied);
  }
};
