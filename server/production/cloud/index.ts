import { getFunctions } from 'firebase-admin/functions';
import { setGlobalOptions } from 'firebase-functions/v2';
import { onSchedule } from 'firebase-functions/v2/scheduler';
import { onTaskDispatched } from 'firebase-functions/v2/tasks';
import camelCase from 'lodash/camelCase';
import mapKeys from 'lodash/mapKeys';
import mapValues from 'lodash/mapValues';
import once from 'lodash/once';
import { getEnvironment } from '../../../src/core/envRef';
import { generateFirestoreId } from '../../../src/core/ids';
import { SECOND } from '../../../src/core/time';
import type { Call } from '../../operations/cloud';
import * as operations from '../../operations/index';
import { createJobRunner } from '../../operations/jobRunner';
import { createCallables } from './callables';
import { connectProject } from './connect';
import { createTrigger } from './followWrites';
import { withTasks } from './tasks';

// All functions of a real project. Each export is one, under its own name. They connect with their first call: the
// deployment only lists them.

/** Where the app's own client looks for them. */
const REGION = 'us-central1';
const SECRETS = ['HASH_SECRET', 'MAIL_SERVER'];
/** What the task queue was told of is left to it for so long. */
const GRACE = 10 * SECOND;

setGlobalOptions({ region: REGION, secrets: SECRETS, memory: '512MiB' });

const getCall = once((): Call => {
  const { app, cloud } = connectProject(process.env.GCLOUD_PROJECT ?? '');
  const queue = getFunctions(app).taskQueue<{ path: string }>(`locations/${REGION}/functions/runJob`);
  return {
    cloud: withTasks(cloud, ({ path, at }) => queue.enqueue({ path }, { scheduleTime: at })),
    uid: '',
    now: () => new Date(),
    id: generateFirestoreId,
    isDev: getEnvironment(process.env.ENV ?? 'prod').isDev,
  };
});
const getJobs = once(() => createJobRunner(operations, getCall(), undefined, GRACE));

export const { callableGrouped, readSettings, sendFeedback, sendMessage } = createCallables(
  operations,
  getCall,
  { cors: true },
);

/** What fails is tried again by the schedule, after longer and longer waits. */
export const runJob = onTaskDispatched<{ path: string }>({ retryConfig: { maxAttempts: 1 } }, ({ data }) =>
  getJobs().perform(data.path),
);

export const runDueJobs = onSchedule({ schedule: '* * * * *', timeoutSeconds: 540 }, () => getJobs().run());

/** One trigger for each kind of document, as "follow-campaignsCharacters". */
export const follow = mapKeys(
  mapValues(operations.followUps, (followUp, collections) => createTrigger(collections, followUp, getCall)),
  (_, collections) => camelCase(collections),
);
