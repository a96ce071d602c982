import mapValues from 'lodash/mapValues';
import { FIELD_LIMITS, LFP_TYPES, LOAD_LFP_MAX, MAX_VALUES } from '../../../src/core/constants';
import { getUserPermissions } from '../../../src/messaging/permissions/users';
import { flag, listOf, number, oneOf, optional, readArgs, text, whole } from '../args';
import type { Found, Operation } from '../cloud';
import { getUser } from '../users';

/** More than the app lets people choose: several time zones may share an offset. */
const MAX_CHOICES = 10 * MAX_VALUES.LFP_FILTERS_MULTI_SELECT_LIMIT;
const names = optional(listOf(text(FIELD_LIMITS.LFP_FIELDS), MAX_CHOICES));

const filters = (given: unknown) =>
  readArgs(given, {
    types: optional(listOf(oneOf(LFP_TYPES), MAX_CHOICES)),
    language: names,
    rpg: names,
    timezoneOffset: optional(listOf(number, MAX_CHOICES)),
    newPlayers: optional(flag),
    mature: optional(flag),
    playerSlots: optional(whole(0)),
    ownerCreatedAt: optional(number),
    ownerAlignmentGe: optional(number),
    ownerAlignmentLc: optional(number),
  });

/** Of the lists an empty one sets no condition, but for the types: who chooses none finds none. */
const orAny = <T>(list: T[] | undefined) => (list?.length ? list : undefined);

/** Times as milliseconds: a call carries no dates. */
const toAnswer = ({ id, data }: Found) => ({
  key: id,
  ...mapValues(data, value => (value instanceof Date ? value.getTime() : value)),
});

export const searchListings: Operation = async (call, args) => {
  const given = readArgs(args, {
    search: optional(text(FIELD_LIMITS.LFP_FIELDS)),
    filters,
    skip: optional(whole(0)),
    limit: optional(whole(1, LOAD_LFP_MAX)),
  });
  const { types = Object.values(LFP_TYPES), language, rpg, timezoneOffset, ...others } = given.filters;
  const { CAN_ERP } = getUserPermissions(await getUser(call.cloud, call.uid));
  const found = await call.cloud.findListings({
    ...others,
    text: given.search,
    types: types.filter(type => type !== LFP_TYPES.ERP || CAN_ERP),
    language: orAny(language),
    rpg: orAny(rpg),
    timezoneOffset: orAny(timezoneOffset),
    skip: given.skip ?? 0,
    limit: given.limit ?? LOAD_LFP_MAX,
  });
  return found.map(toAnswer);
};
