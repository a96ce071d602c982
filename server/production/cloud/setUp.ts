import { readFileSync } from 'node:fs';
import type { App, AppOptions } from 'firebase-admin/app';
import set from 'lodash/set';
import { DRAWINGS } from '../../drawings';
import type { Cloud } from '../../operations/cloud';

interface Setting {
  getAddress: (project: AppOptions) => string;
  value: object;
  done: string;
  /** What the host does when it cannot be done from here. */
  byHand: string;
}

/** `name` is what the console of the sign-in service calls the opposite. */
const ofAccounts = (field: string, value: boolean, done: string, name: string): Setting => ({
  getAddress: ({ projectId }) =>
    `https://identitytoolkit.googleapis.com/admin/v2/projects/${projectId}/config?updateMask=${field}`,
  value: set({}, field, value),
  done,
  byHand: `In the project's console, under Authentication, Settings, User actions, take away "${name}".`,
});

const SETTINGS = [
  // A deletion is an operation: it also ends what the user owns, and remembers who is banned.
  ofAccounts(
    'client.permissions.disabledUserDeletion',
    true,
    'Accounts can be deleted by the server alone.',
    'Enable delete',
  ),
  // Who takes the wrong way into an account is told of the right one, and who has no address can add one.
  ofAccounts(
    'emailPrivacyConfig.enableImprovedEmailPrivacy',
    false,
    'The sign-in says by which way somebody has signed up.',
    'Email enumeration protection',
  ),
  // A browser shows pictures of another address, but lets the app save them only with this. Their links protect them.
  {
    getAddress: ({ storageBucket }) =>
      `https://storage.googleapis.com/storage/v1/b/${storageBucket}?fields=cors`,
    value: {
      cors: [{ origin: ['*'], method: ['GET'], responseHeader: ['Content-Type'], maxAgeSeconds: 3600 }],
    },
    done: 'Pictures can be saved from the web app.',
    byHand:
      'Nobody can save pictures from the web app before the bucket has a CORS rule: GET for every origin.',
  },
] satisfies Setting[];

const change = async ({ options }: App, { getAddress, value }: Setting) => {
  const { access_token: token } = (await options.credential?.getAccessToken()) ?? {};
  const answer = await fetch(getAddress(options), {
    method: 'PATCH',
    headers: {
      Authorization: `Bearer ${token}`,
      'Content-Type': 'application/json',
      'X-Goog-User-Project': options.projectId ?? '',
    },
    body: JSON.stringify(value),
  });
  if (!answer.ok) throw new Error(`${answer.status} ${await answer.text()}`);
};

/** What a new project needs once, beside its functions and rules; it may come twice. Gives the lines to print. */
export const setUpProject = async ({ app, cloud }: { app: App; cloud: Pick<Cloud, 'files'> }) => {
  for (const { path, file } of DRAWINGS) await cloud.files.save(path, 'image/png', readFileSync(file));
  const lines = ['The pictures of the tutorial are stored.'];
  for (const setting of SETTINGS) {
    try {
      await change(app, setting);
      lines.push(setting.done);
    } catch (error) {
      lines.push(setting.byHand, `It could not be done from here: ${String(error)}`);
    }
  }
  return lines;
};
