import { FIELD_LIMITS } from '../../../src/core/constants';
import { CAMPAIGNS } from '../../../src/core/paths';
import { flag, optional, readArgs, refuseArgument, text } from '../args';

/** The argument `campaign`: what people may write into a campaign themselves. */
export const campaignInfo = (given: unknown) => ({
  ...readArgs(given, {
    name: optional(text(FIELD_LIMITS.CAMPAIGN_NAME)),
    description: optional(text(FIELD_LIMITS.CAMPAIGN_DESCRIPTION)),
    pinned: optional(text(FIELD_LIMITS.PINNED)),
    dontAllowCopying: optional(flag),
    avatarUrl: value => value,
  }),
  /** The picture is taken away by sending none in its field; without the field it stays. */
  hasAvatar: typeof given === 'object' && given !== null && Object.hasOwn(given, 'avatarUrl'),
});

export const requireName = (name: string | undefined) => name || refuseArgument('The name is missing.');

export const campaignAvatarPath = (campaignId: string) => `avatars/${CAMPAIGNS}/${campaignId}.jpg`;
