import pick from 'lodash/pick';
import { FIELD_LIMITS } from '../../../src/core/constants';
import { ACTIONS } from '../../../src/messaging/permissions/actions';
import { id, readArgs } from '../args';
import type { Operation } from '../cloud';
import { characterPictures, copyPicture, linkedPicture } from '../pictures/files';
import { openCharacter } from './changeCharacter';
import { writeNewCharacter } from './summary';

/** "Orc", "Orc 2", "Orc 3": the first that is free. */
const numberName = (name: string, taken: Set<string | undefined>) => {
  const [, base = name] = /^(.*\S) \d+$/.exec(name) ?? [];
  for (let number = 2; ; number++) {
    const end = ` ${number}`;
    const numbered = base.slice(0, FIELD_LIMITS.CHARACTER_NAME - end.length).trimEnd() + end;
    if (!taken.has(numbered)) return numbered;
  }
};

/** A copy with sheet, inventory and picture, which nobody plays yet. Gives its record. */
export const duplicateCharacter: Operation = async (call, args) => {
  const { cloud, uid } = call;
  const place = readArgs(args, { campaignId: id, characterId: id });
  const { campaignId } = place;
  const open = (reader: Pick<typeof cloud, 'get' | 'query'>) =>
    openCharacter(reader, uid, place, ACTIONS.CHARACTER.CREATE);

  const { avatarUrl: picture } = (await open(cloud)).character;
  const avatarUrl = await copyPicture(call, linkedPicture(picture), characterPictures(campaignId));
  const characterId = call.id();
  try {
    return await cloud.transaction(async transaction => {
      const { campaign, character } = await open(transaction);
      const names = Object.values(campaign.characters ?? {}).map(one => one?.name ?? undefined);
      const info = {
        ...pick(character, ['color']),
        name: numberName(character.name ?? '', new Set(names)),
        ...{ avatarUrl, players: {} },
      };
      const content = pick(character, ['sheet', 'inventory', 'inventoryOrder']);
      writeNewCharacter(transaction, campaign, { campaignId, characterId, uid, info, content });
      return { key: characterId, ...info, ...content };
    });
  } catch (error) {
    const copy = linkedPicture(avatarUrl);
    if (copy) await cloud.files.remove(copy);
    throw error;
  }
};
