import { ZUND_BOT_USER_ID } from '../../../src/core/constants';
import { translate } from '../../../src/i18n/server';
import { getTutorialId } from '../../../src/messaging/tutorial/tutorialId';
import { writeMembership } from '../campaigns/membership';
import type { Call } from '../cloud';
import { campaignPath, userCampaignPath } from '../paths';
import { campaignPictures, copyPicture } from '../pictures/files';
import { newRecord } from '../records';
import { createPublicCode, getPrivateUser } from '../users';
import { beginScript } from './script';
import { copyPortraits, writePeople } from './tavern';

/**
 * The first campaign of everybody. The bot owns it, which makes its user a player, and is no member: the user alone is
 * there, with whom no one can talk but the script.
 */
export const createTutorial = async (call: Call) => {
  const { cloud, uid } = call;
  const campaignId = getTutorialId(uid);
  const path = campaignPath(campaignId);
  // The user's record outlives a deleted campaign: what was deleted stays so.
  const ownPath = userCampaignPath(uid, campaignId);
  if (await cloud.get(ownPath)) return;
  const locale = (await getPrivateUser(cloud, uid))?.locale;
  const portraits = await copyPortraits(call, campaignId);
  const avatarUrl = await copyPicture(call, 'tutorial/tavern.png', campaignPictures(campaignId));
  const code = createPublicCode(call);

  await cloud.transaction(async transaction => {
    if (await transaction.get(ownPath)) return;
    transaction.set(
      path,
      newRecord({
        name: translate(locale, 'shared:tutorial.campaignName'),
        description: '',
        avatarUrl,
        contact: false,
        owner: ZUND_BOT_USER_ID,
        membersArray: [uid],
        characters: writePeople(transaction, { campaignId, userId: uid, locale, portraits }),
        protected: { code, tutorial: 'WELCOME' },
      }),
    );
    writeMembership(transaction, campaignId, uid, 1);
    // Who has never seen a roll sees how it comes about.
    transaction.set(ownPath, { showRollResult: true }, true);
    beginScript(call, transaction, campaignId);
  });
};
