import { useMemo } from 'react';
import { deviceDb, fsMessages, MESSAGE_STATUS, useCampaign } from '../../data/app';
import { DIRECTION, OP } from '../../data/db/vocabulary';
import { checkCampaignIsDeleted } from '../../messaging/chats/campaigns';
import { checkIsScriptDue } from '../../messaging/tutorial/due';
import { STEPS } from '../../messaging/tutorial/steps';

/** Where a running tutorial stands; nothing in any other campaign. */
export const useTutorialStep = (campaignId: string) => {
  const [campaign] = useCampaign(campaignId);
  const key = campaign?.protected?.tutorial;
  return key && !checkCampaignIsDeleted(campaign) ? STEPS[key] : undefined;
};

/** More than anybody writes before the tutorial answers. */
const LOOK_BACK = 10;

/** Whether the script has more to say, once the chat's messages are read. */
export const useIsScriptDue = (campaignId: string) => {
  const step = useTutorialStep(campaignId);
  const newest = useMemo(
    () =>
      step &&
      fsMessages
        .where('campaignId', OP.EQUAL, campaignId)
        .where('status', OP.EQUAL, MESSAGE_STATUS.SYNC)
        .orderBy('seq', DIRECTION.DESCENDING)
        .limit(LOOK_BACK),
    [campaignId, step],
  );
  const [messages] = deviceDb.useCollectionLocal(newest);
  return step && messages && checkIsScriptDue(step, messages);
};

/** The people of the tutorial are no members who could be seen typing: it follows from what they have not said yet. */
export const useIsTutorialTyping = (campaignId: string) => !!useIsScriptDue(campaignId);
