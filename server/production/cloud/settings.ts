/*
 * Fetches the project's remote parameters at most about once a minute and answers each lookup from
 * the shared promise, so calls that come together wait for one fetch.
 */
import type { RemoteConfig } from 'firebase-admin/remote-config';
import { readSetting } from '../../../src/core/remoteSetting';
import { MINUTE } from '../../../src/core/time';
import type { Cloud } from '../../operations/cloud';

export const readRemoteValues = async (config: RemoteConfig): Promise<Record<string, string>> => {
  const { parameters } = await config.getTemplate();
  return Object.fromEntries(
    Object.entries(parameters).flatMap(([name, { defaultValue }]) =>
      defaultValue && 'value' in defaultValue ? [[name, defaultValue.value]] : [],
    ),
  );
};

/** Values change rarely, and some operations ask for several. */
export const createSetting = (config: () => RemoteConfig, now = Date.now): Cloud['setting'] => {
  let asked = 0;
  let values: Promise<Record<string, string>> = Promise.resolve({});
  return async name => {
    if (now() - asked > MINUTE) {
      asked = now();
      values = readRemoteValues(config());
      // A failed fetch resets the time, so the next call tries again. Those already waiting still
      // get the error, since they await the same promise.
      values.catch(() => {
        asked = 0;
      });
    }
    return readSetting((await values)[name]);
  };
};
