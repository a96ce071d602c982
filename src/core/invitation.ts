import { useEffect, useSyncExternalStore } from 'react';
import { device } from '../platform/device';
import { storage } from '../platform/storage';
import { DYNAMIC_LINKS } from './constants';
import buildConfig from './env';
import { catchInternalError } from './errors';
import { host } from './host';
import { createListeners } from './listeners';
import { getUserId, store } from './store';

/**
 * An invitation may come before there is anybody to invite. It is kept on the device until a user has answered or closed
 * it: through the whole sign-up, with its reloads, and also when that begins anew with another account.
 */
const KEY = 'invitation';

let kept: string | undefined;
const { subscribe, tell } = createListeners();
/** Whom it was shown to. It comes to them once at each start: who goes back from it wants to see something else first. */
let shownTo: string | undefined;

const getKept = async () => (kept ??= (await storage.getItem(KEY).catch(() => null)) ?? undefined);

const keep = async (inviteCode: string | undefined) => {
  kept = inviteCode;
  tell();
  await (inviteCode ? storage.setItem(KEY, inviteCode) : storage.removeItem(KEY));
};

/** Whether one waits for whoever signs in. */
export const useIsInvited = () => {
  useEffect(() => {
    // One of an earlier visit.
    void getKept().then(tell);
  }, []);
  return !!useSyncExternalStore(subscribe, () => kept);
};

/** The signed-in navigator calls this when it has been drawn. Answers whether one has come to the user since the start. */
export const openKeptInvitation = async () => {
  const inviteCode = await getKept();
  const userId = getUserId();
  if (!userId) return false;
  const isDue = shownTo !== userId && inviteCode && store.getState().auth.userActive;
  if (isDue && host.navigate('INVITE_BY_LINK_ACCEPT', { inviteCode })) shownTo = userId;
  return shownTo === userId;
};

export const forgetInvitation = () => void keep(undefined).catch(catchInternalError('forgetInvitation'));

export const openInvitation = (inviteCode: string) => {
  shownTo = undefined;
  void keep(inviteCode)
    // One that can't be stored is still known to this run.
    .catch(catchInternalError('openInvitation'))
    .then(openKeptInvitation)
    .catch(catchInternalError('openInvitation'));
};

/** The address that opens the kept invitation, also in a browser that knows nothing of it. */
export const getKeptInvitationUrl = async () => {
  const inviteCode = await getKept();
  const page = device.getCodeAddress() ?? buildConfig.URL;
  return inviteCode && /^https?:/.test(page)
    ? new URL(`/${DYNAMIC_LINKS.INVITE_BY_LINK}/${inviteCode}`, page).href
    : undefined;
};
