/*
 * Fills a data folder by running the app's own operations as each sample host, with a clock that
 * can be set back. Accounts come first, since campaigns need owners and members; then each listing
 * gets its campaign, its members and its entry, one after another, because all of them share
 * `time`.
 */
import { readFileSync } from 'node:fs';
import type { GroupedType } from '../../src/core/groupedTypes';
import { generateFirestoreId } from '../../src/core/ids';
import { HOUR } from '../../src/core/time';
import { TIMEZONE_TABLE } from '../../src/messaging/listings/options/timeZones';
import { openHostData } from '../hostData';
import { grouped } from '../operations';
import type { Call, Data } from '../operations/cloud';
import { SAMPLE_HOSTS, SAMPLE_LISTINGS } from './listings';

/**
 * Counts from 1, so the first host is sample-1 and the sixteenth sample-16.
 */
const getId = (host: string) => `sample-${SAMPLE_HOSTS.findIndex(name => name === host) + 1}`;

/**
 * The path is relative, so the process must run in the folder that holds `server`.
 */
const readPicture = (name: string) =>
  `data:image/jpeg;base64,${readFileSync(`server/samples/pictures/${name}.jpg`).toString('base64')}`;

/**
 * People who are looking for players, for developers and journeys. In a new data folder they came a hundred days ago and
 * have listed something every few hours. They are users as any other: who wants to be one of them sets a new password by
 * the mail in the outbox, to "sample-1@example.org" and so on.
 */
export const addSamples = async (dataFolder: string) => {
  let time = Date.now() - 100 * 24 * HOUR;
  // The clock reads the variable at each call, so setting `time` later moves it for the data and
  // the operations alike.
  const data = openHostData(dataFolder, { now: () => time });
  const run = (uid: string, operation: GroupedType, args: Data) => {
    const call: Call = {
      cloud: data.cloud,
      uid,
      now: () => new Date(time),
      id: generateFirestoreId,
      isDev: true,
    };
    return grouped[operation]?.(call, args);
  };

  const addHost = async (name: string) => {
    const uid = getId(name);
    const email = `${uid}@example.org`;
    data.accounts.save({
      uid,
      email,
      emailVerified: true,
      disabled: false,
      identities: [{ providerId: 'password', rawId: email, email }],
      createdAt: time,
      lastLoginAt: time,
      sessionsSince: time,
    });
    await run(uid, 'USER_INITIAL_SETUP', {
      name,
      username: uid,
      terms: true,
      version: '1.0.0',
      locale: 'en',
    });
  };

  // Host, players and picture are taken out here; what remains in `listing` is sent on as it is.
  const addListing = async ({ host, players = 0, picture, ...listing }: (typeof SAMPLE_LISTINGS)[number]) => {
    const uid = getId(host);
    const { name, description, timezone } = listing;
    const avatarUrl = picture && readPicture(picture);
    await run(uid, 'CAMPAIGN_CREATE', { campaign: { name, description, avatarUrl } });
    // The new id is looked up by owner and name, so a host's campaigns need different names.
    const [campaign] = await data.cloud.query({
      from: 'campaigns',
      where: [
        ['owner', '==', uid],
        ['name', '==', name],
      ],
    });
    if (!campaign) throw new Error(`The sample campaign ${name} was not made`);
    const campaignId = campaign.id;
    // Takes the first others in list order: three players for sample-1 are sample-2, sample-3 and
    // sample-4.
    const membersIds = SAMPLE_HOSTS.filter(other => other !== host)
      .slice(0, players)
      .map(getId);
    if (players) await run(uid, 'MEMBERS_ADD', { campaignId, membersIds });
    const timezoneOffset = TIMEZONE_TABLE.find(({ text }) => text === timezone)?.offset;
    await run(uid, 'LFP_UPDATE', {
      lfpId: campaignId,
      lfp: { type: 'rpg', language: 'English', ...listing, timezoneOffset, enabled: true },
    });
  };

  try {
    // The first host's account stands for the whole set. `finally` closes the data on this return
    // too.
    if (data.accounts.get(getId(SAMPLE_HOSTS[0]))) return;
    for (const host of SAMPLE_HOSTS) await addHost(host);
    for (const [i, listing] of SAMPLE_LISTINGS.entries()) {
      // With 26 listings the first is dated 130 hours ago and the last 5.
      time = Date.now() - 5 * HOUR * (SAMPLE_LISTINGS.length - i);
      await addListing(listing);
    }
  } finally {
    data.close();
  }
};
