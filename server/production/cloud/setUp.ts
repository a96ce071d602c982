import { readFileSync } from 'node:fs';
import type { App } from 'firebase-admin/app';
import set from 'lodash/set';
import { DRAWINGS } from '../../drawings';
import type { Cloud } from '../../operations/cloud';

/** Of the sign-in service; `name` is what its console calls the opposite. */
const ACCOUNT_SETTINGS = [
  {
    // A deletion is an operation: it also ends what the user owns, and remembers who is banned.
    field: 'client.permissions.disabledUserDeletion',
    value: true,
    done: 'Accounts can be deleted by the server alone.',
    name: 'Enable delete',
  },
  {
    // Who takes the wrong way into an account is told of the right one, and who has no address can add one.
    field: 'emailPrivacyConfig.enableImprovedEmailPrivacy',
    value: false,
    done: 'The sign-in says by which way somebody has signed up.',
    name: 'Email enumeration protection',
  },
];

const changeAccountSetting = async ({ options }: App, field: string, value: boolean) => {
  const { projectId = '', credential } = options;
  const { access_token: token } = (await credential?.getAccessToken()) ?? {};
  const address = `https://identitytoolkit.googleapis.com/admin/v2/projects/${projectId}/config`;
  const answer = await fetch(`${address}?updateMask=${field}`, {
    method: 'PATCH',
    headers: {
      Authorization: `Bearer ${token}`,
      'Content-Type': 'application/json',
      'X-Goog-User-Project': projectId,
    },
    body: JSON.stringify(set({}, field, value)),
  });
  if (!answer.ok) throw new Error(`${answer.status} ${await answer.text()}`);
};

/** What a new project needs once, beside its functions and rules; it may come twice. Gives the lines to print. */
export const setUpProject = async ({ app, cloud }: { app: App; cloud: Pick<Cloud, 'files'> }) => {
  for (const { path, file } of DRAWINGS) await cloud.files.save(path, 'image/png', readFileSync(file));
  const lines = ['The pictures of the tutorial are stored.'];
  for (const { field, value, done, name } of ACCOUNT_SETTINGS) {
    try {
      await changeAccountSetting(app, field, value);
      lines.push(done);
    } catch (error) {
      lines.push(
        `In the project's console, under Authentication, Settings, User actions, take away "${name}".`,
        `It could not be done from here: ${String(error)}`,
      );
    }
  }
  return lines;
};
