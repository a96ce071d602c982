import type { Call } from '../cloud';
import { privateUserNode } from '../paths';
import { createTutorial } from '../tutorial/createTutorial';

/** The address is proven, and the app lets the user in as soon as this is written. Anything a new user finds there comes before it. */
export const activate = async (call: Call) => {
  await createTutorial(call);
  await call.cloud.realtime.update({ [`${privateUserNode(call.uid)}/protected/confirmedEmail`]: true });
};
