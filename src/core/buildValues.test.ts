/*
 * Checks that the build values agree with the app config, and how ENV decides the flags, the
 * sign-in values and the waiting times. Each case loads the modules afresh under a stubbed
 * environment.
 */
import { afterEach, describe, expect, it, vi } from 'vitest';
import appConfig from '../../app.config';

/**
 * The modules work out their values while they load, so the cache is emptied and the environment
 * stubbed before the imports; a static import would keep the first values.
 */
const load = async (env: string | undefined) => {
  vi.resetModules();
  vi.stubEnv('EXPO_PUBLIC_ENV', env);
  vi.stubEnv('EXPO_PUBLIC_USER_EMAIL', 'developer@example.org');
  vi.stubEnv('EXPO_PUBLIC_USER_PASSWORD', 'open sesame');
  const { default: buildConfig } = await import('./env');
  const { LFP_DONE_WAIT_MINUTES, LFP_RELIST_TIME_MINUTES } = await import('./constants');
  const { isDev, isHom, isProd, USER_EMAIL, USER_PASSWORD } = buildConfig;
  return {
    flags: [isDev, isHom, isProd],
    signIn: [USER_EMAIL, USER_PASSWORD],
    waits: [LFP_DONE_WAIT_MINUTES, LFP_RELIST_TIME_MINUTES],
  };
};

describe('build values', () => {
  afterEach(() => {
    vi.unstubAllEnvs();
    vi.resetModules();
  });

  it('are those of the phones’ own project files', async () => {
    const { buildValues } = await import('./buildValues');
    const { version, ios, android } = appConfig;
    const { VERSION, BUNDLE_ID } = buildValues;
    expect([version, ios?.bundleIdentifier, android?.package]).toEqual([VERSION, BUNDLE_ID, BUNDLE_ID]);
  });

  const signIn = ['developer@example.org', 'open sesame'];
  // Only prod empties the sign-in values: an unknown name sets no flag, yet keeps them. It also
  // gets the long waits, 1440 minutes being a day and 360 six hours.
  it.each([
    [undefined, { flags: [true, false, false], signIn, waits: [2, 2] }],
    ['dev', { flags: [true, false, false], signIn, waits: [2, 2] }],
    ['hom', { flags: [false, true, false], signIn, waits: [1440, 360] }],
    ['prod', { flags: [false, false, true], signIn: ['', ''], waits: [1440, 360] }],
    ['other', { flags: [false, false, false], signIn, waits: [1440, 360] }],
  ])('for ENV %s', async (env, expected) => {
    expect(await load(env)).toEqual(expected);
  });
});
