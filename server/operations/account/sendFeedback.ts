import { FIELD_LIMITS } from '../../../src/core/constants';
import { ERROR_CODES } from '../../../src/core/errorCodes';
import { FEEDBACKS } from '../../../src/core/paths';
import { HOUR } from '../../../src/core/time';
import { type Check, id, optional, readArgs, refuseArgument, text } from '../args';
import { type Call, type Data, type Operation, Refusal } from '../cloud';
import { newRecord } from '../records';
import { removeCollection } from '../removal';

/** Messages an hour. Those of people who have not signed in count as one person's: nothing tells them apart. */
const LIMITS = { person: 10, strangers: 60 };
/** The form begins with the account's own, which may be longer than what can be typed there. */
const LONGEST_EMAIL = 254;
const MOST_FACTS = 40;
const LONGEST_FACT = 300;

/** What the device says of itself: plain values, cut to a sound size. */
const facts: Check<Data> = value =>
  Object.fromEntries(
    Object.entries(typeof value === 'object' && value !== null ? value : {})
      .filter(
        ([name, fact]) => /^\w{1,40}$/.test(name) && ['string', 'number', 'boolean'].includes(typeof fact),
      )
      .slice(0, MOST_FACTS)
      .map(([name, fact]) => [name, typeof fact === 'string' ? fact.slice(0, LONGEST_FACT) : fact]),
  );

/** From anybody, also from who cannot get in. The host reads it with `npm run admin`. */
export const sendFeedback: Operation = async (call, args) => {
  const { cloud, uid } = call;
  const { campaign, ...given } = readArgs(args, {
    email: text(LONGEST_EMAIL),
    text: text(FIELD_LIMITS.FEEDBACK),
    context: text(20),
    campaign: optional(id),
    systemInfo: facts,
  });
  if (!given.email || !given.text) refuseArgument('The e-mail address and the message must not be empty.');
  const feedbackId = call.id();
  await cloud.transaction(async transaction => {
    const limit = uid ? LIMITS.person : LIMITS.strangers;
    const recent = await transaction.query({
      from: FEEDBACKS,
      where: [
        ['userId', '==', uid],
        ['_createdAt', '>', new Date(call.now().getTime() - HOUR)],
      ],
      limit,
    });
    if (recent.length === limit) throw new Refusal('failed-precondition', ERROR_CODES.ZUND_MAX_LIMIT_REACHED);
    // Found by its address when the account goes.
    const feedback = {
      ...given,
      email: given.email.toLowerCase(),
      userId: uid,
      ...(campaign && { campaign }),
    };
    transaction.set(`${FEEDBACKS}/${feedbackId}`, newRecord(feedback));
  });
};

/** Also what its owner wrote before signing in. */
export const removeFeedback = async ({ cloud, uid }: Call) => {
  const email = (await cloud.accounts.get(uid))?.email;
  await removeCollection(cloud, { from: FEEDBACKS, where: [['userId', '==', uid]] });
  if (email)
    await removeCollection(cloud, { from: FEEDBACKS, where: [['email', '==', email.toLowerCase()]] });
};
