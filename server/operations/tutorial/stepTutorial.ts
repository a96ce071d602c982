import { ERROR_CODES } from '../../../src/core/errorCodes';
import { getStepAfterAction, STEP_ACTIONS, STEPS } from '../../../src/messaging/tutorial/steps';
import { getTutorialId } from '../../../src/messaging/tutorial/tutorialId';
import { id, oneOf, readArgs } from '../args';
import { getCampaign } from '../campaigns/changeCampaign';
import { erase, type Operation, Refusal } from '../cloud';
import { campaignPath } from '../paths';
import { changes } from '../records';
import { openScript } from './script';

const ORDER = Object.values(STEPS);

/** Pressed a second time, or on another device too: the tutorial has left the step that offers the button. */
const isDone = (
  current: string | null | undefined,
  action: (typeof STEP_ACTIONS)[keyof typeof STEP_ACTIONS],
) =>
  !current ||
  ORDER.findIndex(({ key }) => key === current) > ORDER.findIndex(({ actions }) => actions?.includes(action));

/** A press on one of the instruction's buttons. */
export const stepTutorial: Operation = async (call, args) => {
  const { campaignId, action } = readArgs(args, { campaignId: id, action: oneOf(STEP_ACTIONS) });
  const refuse = () => {
    throw new Refusal('permission-denied', ERROR_CODES.ZUND_NOT_ALLOWED);
  };
  if (campaignId !== getTutorialId(call.uid)) refuse();
  await call.cloud.transaction(async transaction => {
    const campaign = await getCampaign(transaction, campaignId);
    if (!campaign || campaign._deleted) return refuse();
    const current = campaign.protected?.tutorial;
    const next = getStepAfterAction(current, action);
    if (current && next) (await openScript(call, transaction, campaignId, current)).goTo(next);
    else if (next === null) {
      // From here on it is a campaign like any other, which somebody must be able to manage.
      // Nothing pinned: a hint for game masters would stand over the last words of the story.
      const end = { 'protected.tutorial': erase, owner: call.uid, GM: call.uid, pinned: '' };
      transaction.update(campaignPath(campaignId), changes(end));
    } else if (!isDone(current, action)) refuse();
  });
};
