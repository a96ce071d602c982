import { FIELD_LIMITS } from '../../../src/core/constants';
import { flag, optional, readArgs, refuseArgument, text } from '../args';
import { readAvatar } from '../pictures/avatars';

/** The argument `campaign`: what people may write into a campaign themselves. */
export const campaignInfo = (given: unknown) => ({
  ...readArgs(given, {
    name: optional(text(FIELD_LIMITS.CAMPAIGN_NAME)),
    description: optional(text(FIELD_LIMITS.CAMPAIGN_DESCRIPTION)),
    pinned: optional(text(FIELD_LIMITS.PINNED)),
    dontAllowCopying: optional(flag),
  }),
  avatarUrl: readAvatar(given),
});

export const requireName = (name: string | undefined) => name || refuseArgument('The name is missing.');
