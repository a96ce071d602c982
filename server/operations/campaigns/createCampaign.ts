import omitBy from 'lodash/omitBy';
import { ACTIONS } from '../../../src/messaging/permissions/actions';
import { id, newId, optional, readArgs } from '../args';
import { getItems } from '../characters/changeCharacter';
import { templateFields } from '../characters/template';
import type { Data, Operation } from '../cloud';
import { openMessages } from '../messages/numbering';
import { writeSystemMessage } from '../messages/systemMessage';
import { campaignPath, templatePath } from '../paths';
import { changeAvatar } from '../pictures/avatars';
import { campaignPictures } from '../pictures/files';
import { newRecord } from '../records';
import { createPublicCode } from '../users';
import { getCampaign, needs, type StoredCampaign } from './changeCampaign';
import { campaignInfo, requireName } from './info';
import { writeMembership } from './membership';
import { updateCampaign } from './updateCampaign';

/**
 * A new campaign, which may begin with the macros and the sheet template of another. Sent again, after its answer was lost
 * or with what was typed meanwhile, it changes the one that is there.
 */
export const createCampaign: Operation = async (call, args) => {
  const { cloud, uid } = call;
  const {
    campaign: given,
    campaignId = call.id(),
    copyFromCampaignId: sourceId,
  } = readArgs(args, {
    campaign: campaignInfo,
    campaignId: optional(newId),
    copyFromCampaignId: optional(id),
  });
  requireName(given.name);
  if (await getCampaign(cloud, campaignId)) {
    await updateCampaign(call, { campaignId, campaign: args.campaign });
    return { campaignId };
  }
  if (sourceId) needs(ACTIONS.CAMPAIGN.COPY)(await getCampaign(cloud, sourceId), uid);

  const code = createPublicCode(call);
  const avatar = { folder: campaignPictures(campaignId), given: given.avatarUrl, stored: null };
  const write = (avatarUrl: string | null = null) =>
    cloud.transaction(async transaction => {
      if (await getCampaign(transaction, campaignId)) return false;
      const source = sourceId ? await getCampaign(transaction, sourceId) : undefined;
      const template = sourceId ? await getItems(transaction, sourceId) : [];
      const messages = await openMessages(transaction, campaignId);
      transaction.set(
        campaignPath(campaignId),
        newRecord({
          description: '',
          ...omitBy(given, value => value === undefined),
          avatarUrl,
          owner: uid,
          membersArray: [uid],
          // Devices look for campaigns by this field, and one that is absent matches nothing.
          contact: false,
          protected: { code, ...(source && sourceId && { copyFrom: describeSource(sourceId, source) }) },
          ...(source?.macros && { macros: source.macros }),
        }),
      );
      if (template.length) {
        transaction.set(templatePath(campaignId), newRecord(templateFields(template)));
      }
      const created = { type: 'CAMPAIGN_CREATED', to: [uid], player: uid } as const;
      writeMembership(transaction, campaignId, uid, writeSystemMessage(call, messages, created));
      return true;
    });
  // Else the first call was still at work, and made it meanwhile.
  const isMade = await changeAvatar(call, avatar, write);
  if (!isMade) await updateCampaign(call, { campaignId, campaign: args.campaign });
  return { campaignId };
};

const describeSource = (campaignId: string, source: StoredCampaign) => {
  const earlier = (source.protected?.copyFrom ?? {}) as Data;
  return {
    campaignId,
    originalId: earlier.originalId ?? campaignId,
    deepCount: Number(earlier.deepCount ?? 0) + 1,
  };
};
