import { REMOTE_CONFIG } from '../../../src/core/constants';
import type { Operation } from '../cloud';

export const VERSIONS = ['VERSION_MIN', 'VERSION_LATEST'];
/** All that the host can set in the remote configuration. */
export const SETTINGS = [...VERSIONS, ...Object.values(REMOTE_CONFIG)];

/** For phones, on which the cloud's own client for the remote configuration does not work. */
export const readSettings: Operation = async ({ cloud }) =>
  Object.fromEntries(
    await Promise.all(SETTINGS.map(async name => [name, (await cloud.setting(name)).asString()] as const)),
  );
