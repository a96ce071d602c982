import {
  type Database,
  type DataSnapshot,
  onDisconnect,
  onValue,
  ref,
  serverTimestamp,
  set,
} from 'firebase/database';
import { catchInternalError } from '../../core/errors';
import { USERS_STATUS } from '../../core/paths';

interface Parts {
  database: Database;
  getAppState: () => string;
  onAppStateChange: (report: (state: string) => void) => () => void;
}

const ONLINE = { o: true, lo: serverTimestamp() };
const OFFLINE = { o: false, lo: serverTimestamp() };

/** Tells others whether the user is there, until the returned function is called. All devices of a user share one record. */
export const followPresence = ({ database, getAppState, onAppStateChange }: Parts, userId: string) => {
  const status = ref(database, `${USERS_STATUS}/${userId}`);
  let isConnected = false;
  /** The server knows what to say when the connection ends. */
  let isPromised = false;
  let isKnown = false;
  let isGone = false;
  const write = (record: typeof ONLINE, context: string) => {
    if (isGone) return;
    set(status, record).catch(catchInternalError(context));
  };

  const onConnection = (connected: DataSnapshot) => {
    isConnected = connected.val() === true;
    isPromised = false;
    if (!isConnected || isGone) return;
    // In this order: what was said before the server knew what to do at the end might stand for ever.
    onDisconnect(status)
      .set(OFFLINE)
      .then(() => {
        isPromised = isConnected;
        if (isPromised) write(ONLINE, 'usePresenceIndicator onChangePresence');
      })
      .catch(catchInternalError('usePresenceIndicator onDisconnect'));
  };
  const onStatus = (record: DataSnapshot) => {
    // It goes with the account. What is written then would stay for good, and tell when a deleted user was last there.
    if (isKnown && !record.exists()) {
      isGone = true;
      onDisconnect(status).cancel().catch(catchInternalError('usePresenceIndicator onChangeUserStatus'));
    }
    isKnown ||= record.exists();
    // Another device of the user has gone.
    const isOnline = record.child('o').val() === true;
    if (!isOnline && isPromised && getAppState() === 'active')
      write(ONLINE, 'usePresenceIndicator onChangeUserStatus');
  };
  const stops = [
    onValue(ref(database, '.info/connected'), onConnection),
    onValue(status, onStatus),
    onAppStateChange(state => {
      if (!isConnected) return;
      if (state === 'background') write(OFFLINE, 'usePresenceIndicator appState background');
      if (state === 'active') write(ONLINE, 'usePresenceIndicator appState active');
    }),
  ];
  return () => {
    isConnected = false;
    for (const stop of stops) stop();
    write(OFFLINE, 'usePresenceIndicator changed userId');
  };
};
