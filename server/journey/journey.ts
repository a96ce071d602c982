import { expect } from 'vitest';
import { openHostData } from '../hostData';
import { newRecord } from '../operations/records';
import type { Sent } from '../store/outbox';
import type { Person } from './person';

interface Stage {
  /** Where the web app and the outbox are served. */
  address: string;
  dataFolder: string;
  join: () => Promise<Person>;
  /** The same person, with the network, after the page was loaded again where there is one. */
  reload: (person: Person) => Promise<Person>;
}

/** From the sign-up to the first shared change: what a person does with the cloud, whatever the client runs in. */
export const playCloudJourney = async ({ address, dataFolder, join, reload }: Stage) => {
  const seen = (person: Person, path: string) => expect.poll(() => person.seen(path));

  const becomeUser = async (name: string) => {
    const person = await join();
    const uid = await person.signUp(`${name}@example.org`);
    await person.watchNode(`usersPrivate/${uid}`);
    const profile = { name, username: name, terms: true, version: '1.0.0', locale: 'en' };
    expect(await person.call('USER_INITIAL_SETUP', profile)).toBeNull();
    expect(await person.call('USER_CHECK_EMAIL_VERIFICATION')).toMatch(/^zund\/emailNotVerified/);
    await person.askForVerification();
    const sent = (await (await fetch(`${address}/outbox.json`)).json()) as Sent[];
    const mail = sent.find(({ to }) => to === `${name}@example.org`);
    expect((await fetch(/http\S+/.exec(mail?.text ?? '')?.[0] ?? '')).status).toBe(200);
    expect(await person.call('USER_CHECK_EMAIL_VERIFICATION')).toBe(true);
    await seen(person, `usersPrivate/${uid}`).toMatchObject({
      username: name,
      protected: { confirmedEmail: true },
    });
    return { person, uid };
  };
  let { person: anna, uid: annaId } = await becomeUser('anna');
  const { person: ben, uid: benId } = await becomeUser('ben');

  // A campaign, as the server makes it.
  const host = openHostData(dataFolder);
  await host.cloud.transaction(async transaction => {
    const characters = { hero: { name: 'Hero', players: { [benId]: true } } };
    transaction.set(
      'campaigns/c1',
      newRecord({ name: 'Attic', owner: annaId, membersArray: [annaId, benId], characters, contact: false }),
    );
    transaction.set('campaigns/c1/characters/hero', newRecord({ name: 'Hero', players: { [benId]: true } }));
    transaction.set(`users/${annaId}/campaigns/c1`, newRecord({ protected: { initialSeq: 1 } }));
  });
  host.close();

  // What one changes the other sees.
  const characters = 'campaigns/c1/characters';
  await anna.watchCollection(characters);
  await seen(anna, characters).toMatchObject({ hero: { name: 'Hero' } });
  const sheet = { strength: { value: '12' } };
  expect(await ben.updateDocument(`${characters}/hero`, { sheet, _changeUserId: benId })).toBe('done');
  await seen(anna, characters).toMatchObject({ hero: { sheet } });

  // What does not concern them stays closed.
  expect(await ben.readDocument(`users/${annaId}/campaigns/c1`)).toBe('permission-denied');
  expect(await ben.readNode(`usersPrivate/${annaId}`)).toMatch(/permission denied/i);
  expect(await ben.updateDocument('campaigns/c1', { owner: benId })).toBe('permission-denied');
  await ben.watchCollection('campaigns');
  await seen(ben, 'campaigns').toBe('permission-denied');

  const memberships = `users/${annaId}/campaigns`;
  await anna.watchCollection(memberships);
  await seen(anna, memberships).toMatchObject({ c1: { _deleted: false } });

  // Presence ends with the connection.
  await ben.watchNode(`usersStatus/${annaId}/o`);
  await anna.appear();
  await seen(ben, `usersStatus/${annaId}/o`).toBe(true);

  await anna.loseNetwork();
  await seen(ben, `usersStatus/${annaId}/o`).toBe(false);

  // A change that was made offline outlives the page.
  await anna.changeDocument(`${memberships}/c1`, { userStatus: 1 });
  await seen(anna, memberships).toMatchObject({ c1: { userStatus: 1 } });
  anna = await reload(anna);
  expect(await anna.whoAmI()).toBe(annaId);
  // The client wakes up with its first question.
  await anna.watchCollection(memberships);
  const after = openHostData(dataFolder);
  await expect.poll(() => after.cloud.get(`${memberships}/c1`)).toMatchObject({ userStatus: 1 });
  after.close();

  // The app sends a deletion again when it has lost the answer: the account is gone by then.
  expect([await ben.call('USER_DELETE_ACCOUNT'), await ben.call('USER_DELETE_ACCOUNT')]).toEqual([
    null,
    null,
  ]);
  await Promise.all([anna.leave(), ben.leave()]);
};
