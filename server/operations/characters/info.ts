/*
 * Reads what a caller says of a character, and turns the chosen players into the map that is
 * stored. Reading gives a list of ids; toPlayers needs the campaign for the second step, so it
 * runs once that is loaded.
 */
import pickBy from 'lodash/pickBy';
import { CHAR_COLORS, FIELD_LIMITS } from '../../../src/core/constants';
import { isInCampaign, type Maybe } from '../../../src/messaging/permissions/roles';
import { optional, readArgs, refuseArgument, text, whole } from '../args';
import type { StoredCampaign } from '../campaigns/changeCampaign';
import { readAvatar } from '../pictures/avatars';

/**
 * Only an exact true counts: { anna: true, ben: false } gives ['anna'].
 */
const userIds = (given: unknown, name: string) => {
  if (typeof given !== 'object' || given === null) return refuseArgument(`${name} must be a map.`);
  return Object.entries(given).flatMap(([userId, plays]) => (plays === true ? [userId] : []));
};

/** The argument `character`: what people may say of one themselves. */
export const characterInfo = (given: unknown) => {
  const info = readArgs(given, {
    name: text(FIELD_LIMITS.CHARACTER_NAME),
    color: optional(whole(0, CHAR_COLORS.length - 1)),
    players: optional(userIds),
  });
  return {
    ...info,
    name: info.name || refuseArgument('The name is missing.'),
    avatarUrl: readAvatar(given),
  };
};

/**
 * For ['anna', 'eve'] with only anna in the campaign, this gives { anna: true }.
 */
export const toPlayers = (ids: readonly string[], campaign: Maybe<StoredCampaign>) =>
  pickBy(Object.fromEntries(ids.map(id => [id, true])), (_, id) => isInCampaign(campaign, id));
