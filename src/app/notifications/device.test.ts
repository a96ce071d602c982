import { createUserWithEmailAndPassword, signOut } from 'firebase/auth';
import { get, onValue, ref } from 'firebase/database';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { openHostData } from '../../../server/hostData';
import { openTestServer, type TestServer } from '../../../server/testServer';
import { type Cloud, createCloud, getLocalServerSettings, setCloud } from '../../core/cloud';
import { getDatabase } from '../../core/cloud/data';
import { setUserId } from '../../core/store';
import { syncDb } from '../../data/app/databases';
import { getDeviceId, registerNotificationToken, unregisterCurrentNotificationToken } from './device';
import { setRemoteBadgeCount } from './remoteBadge';
import { getCurrentToken } from './token';

let server: TestServer;
let cloud: Cloud;
beforeAll(async () => {
  server = await openTestServer();
  const { ports } = server;
  const settings = { projectId: 'demo-zund', ports, remoteConfig: {} };
  cloud = createCloud(getLocalServerSettings(settings, '127.0.0.1'), 'device');
  setCloud(cloud);
});
afterAll(async () => {
  await syncDb.reset();
  await cloud.close();
  await server.close();
});

it('keeps one token and one record for each device, and removes both at the end', async () => {
  const { user } = await createUserWithEmailAndPassword(cloud.auth(), 'anna@example.org', 'secret1');
  const read = async (path: string) =>
    (await get(ref(getDatabase(cloud), `${path}/${user.uid}`))).val() as unknown;

  await registerNotificationToken('first');
  await registerNotificationToken('second');
  expect(await read('usersPrivate')).toEqual({ tokens: { second: true } });
  expect(await read('usersDevices')).toEqual({
    [await getDeviceId()]: expect.objectContaining({ t: 'second', p: 'web', at: expect.any(Number) }),
  });

  await unregisterCurrentNotificationToken();
  expect([await read('usersPrivate'), await read('usersDevices')]).toEqual([null, null]);
  expect(await getCurrentToken()).toBeUndefined();

  // The session may have ended elsewhere.
  await registerNotificationToken('third');
  await signOut(cloud.auth());
  await unregisterCurrentNotificationToken();
  expect(await getCurrentToken()).toBeUndefined();
});

it('tells the server the count of the badge when it has another', async () => {
  const { user } = await createUserWithEmailAndPassword(cloud.auth(), 'ben@example.org', 'secret1');
  setUserId(user.uid);
  const host = openHostData(server.dataFolder);
  await host.cloud.realtime.update({
    [`users/${user.uid}/name`]: 'Ben',
    [`usersPrivate/${user.uid}`]: { username: 'ben', protected: { confirmedEmail: true } },
  });
  host.close();
  const badge = ref(getDatabase(cloud), `usersNotif/${user.uid}/notif/b`);
  const written: unknown[] = [];
  const stop = onValue(badge, snapshot => void written.push(snapshot.val()));
  for (const count of [0, 0, 3]) await setRemoteBadgeCount(count);
  await expect.poll(() => written).toEqual([null, 0, 3]);
  stop();
});
