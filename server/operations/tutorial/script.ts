import { TUTORIAL_MESSAGE_DELAY_MS, ZUND_BOT_USER_ID } from '../../../src/core/constants';
import { getStepAfterMessage, STEPS } from '../../../src/messaging/tutorial/steps';
import { getCampaign, tell } from '../campaigns/changeCampaign';
import type { Call, Data, Transaction } from '../cloud';
import { addJob, type Job } from '../jobs';
import { openMessages } from '../messages/numbering';
import { countUnread } from '../messages/unread';
import { campaignPath, jobPath } from '../paths';
import { changes } from '../records';

/** A message of the script whose time has not come. */
interface Due {
  text: string;
  character?: string;
  tutorial: string;
}

/** The steps to which one leads: one that passes on by itself brings the next with it. */
const getSteps = (key: string): string[] => {
  const next = STEPS[key]?.getContinueStep?.();
  return [key, ...(next ? getSteps(next) : [])];
};

const getMessages = (key: string): Due[] =>
  (STEPS[key]?.messages ?? []).map(message => ({ ...message, tutorial: key }));

/** One job for each tutorial, so that its people never speak at once. */
const getJobId = (campaignId: string) => `script-${campaignId}`;

const plan = (call: Call, transaction: Transaction, campaignId: string, due: Due[], at: Date) =>
  addJob(call, transaction, { kind: 'postScript', at, args: { campaignId, due }, id: getJobId(campaignId) });

const inAMoment = ({ now }: Call) => new Date(now().getTime() + TUTORIAL_MESSAGE_DELAY_MS);

/** For a tutorial that begins with this transaction: its first message comes at once. */
export const beginScript = (call: Call, transaction: Transaction, campaignId: string) =>
  plan(call, transaction, campaignId, getMessages('WELCOME'), call.now());

export const endScript = (transaction: Transaction, campaignId: string) =>
  transaction.remove(jobPath(getJobId(campaignId)));

/**
 * The script of a running tutorial, opened among the transaction's reads. The new step is stored with what causes it,
 * so of two answers at the same moment the second one meets the step after the first.
 */
export const openScript = async (
  call: Call,
  transaction: Transaction,
  campaignId: string,
  current: string,
) => {
  const job = await transaction.get(jobPath(getJobId(campaignId)));
  const waiting = ((job?.args as Data | undefined)?.due ?? []) as Due[];
  const goTo = (key: string) => {
    const steps = getSteps(key);
    const step = steps.at(-1);
    if (step !== current) {
      transaction.update(campaignPath(campaignId), changes({ 'protected.tutorial': step }));
    }
    // What is still to be said answers a second message of the same kind too.
    const added = steps
      .flatMap(getMessages)
      .filter(({ text }) => !waiting.some(message => message.text === text));
    const at = waiting.length && job?.at instanceof Date ? job.at : inAMoment(call);
    if (added.length) plan(call, transaction, campaignId, [...waiting, ...added], at);
  };
  return {
    goTo,
    /** Goes where a message of the player leads. */
    answer: (message: Parameters<typeof getStepAfterMessage>[1]) => {
      const next = getStepAfterMessage(current, message);
      if (next) goTo(next);
    },
  };
};

/** Says the next line. Nobody gets a push: who plays the tutorial has done something a moment ago. */
export const postScript: Job = async ({ last, id }, args) => {
  const { campaignId, due } = args as { campaignId: string; due: Due[] };
  const [message, ...rest] = due;
  const to = await last.cloud.transaction(async transaction => {
    const campaign = await getCampaign(transaction, campaignId);
    if (!campaign || campaign._deleted || !message) return [];
    const messages = await openMessages(transaction, campaignId);
    const members = [...campaign.membersArray];
    messages.add(id(), { ...message, player: ZUND_BOT_USER_ID, to: members });
    if (rest.length) plan(last, transaction, campaignId, rest, inAMoment(last));
    return members;
  });
  await tell(() => countUnread(last, campaignId, to));
};
