import { describe, expect, it, vi } from 'vitest';
import { createMemoryStorage } from '../../platform/storage.web';
import { LFP_BASE_FILTER } from '../constants';
import { wait } from '../wait';
import { setLocalBundle } from './bundles';
import { createAppStore, resetStoreAction } from './createAppStore';
import { clearListSelector, setListSelectorData, setListSelectorParams } from './listSelector';
import { setLfpFilters, setUserActive } from './saved';
import { setAdsConsent } from './session';
import { setTheme, setUser, setUserIdAction } from './template';

const start = async (saved = new Map<string, string>()) => {
  const app = createAppStore({ storage: createMemoryStorage(saved) });
  await app.waitPersist();
  return app;
};

const save = (slices: Record<string, unknown>) =>
  new Map([
    [
      'persistor',
      JSON.stringify(
        Object.fromEntries(Object.entries(slices).map(([name, slice]) => [name, JSON.stringify(slice)])),
      ),
    ],
  ]);

describe('the saved state', () => {
  it('survives a restart, but for what belongs to one run', async () => {
    const saved = new Map<string, string>();
    const first = await start(saved);
    first.store.dispatch(setUserIdAction('ann'));
    first.store.dispatch(setTheme('DARK'));
    first.store.dispatch(setAdsConsent({ personalised: true }));
    await first.persistor.flush();

    const { store } = await start(saved);
    expect(store.getState().template).toMatchObject({ userId: 'ann', theme: 'DARK' });
    expect(store.getState().session.adsConsent).toBeNull();
  });

  it('keeps the first value of every field that it lacks, and nothing of slices that are not saved', async () => {
    const { store } = await start(
      save({
        template: { userId: 'ann' },
        lfpFilters: { mature: true },
        session: { translatorLanguage: 'pt' },
        gone: { old: 1 },
      }),
    );
    const { template, lfpFilters, session } = store.getState();
    expect(template).toMatchObject({ userId: 'ann', trackingStatus: 'not-determined' });
    expect(lfpFilters).toEqual({ ...LFP_BASE_FILTER, mature: true });
    expect(session.translatorLanguage).toBeNull();
    expect(store.getState()).not.toHaveProperty('gone');
  });

  it.each([
    ['no JSON', new Map([['persistor', '{"template":']])],
    ['slices of another form', save({ template: 'text', auth: [1], zund: null })],
  ])('starts fresh from %s', async (_, saved) => {
    const { store } = await start(saved);
    const fresh = await start();
    expect({ ...store.getState(), _persist: null }).toEqual({ ...fresh.store.getState(), _persist: null });
    store.dispatch(setUserIdAction('ann'));
    expect(store.getState().template.userId).toBe('ann');
  });

  it('is given up after a time, and ignored when it comes later', async () => {
    vi.spyOn(console, 'error').mockImplementation(() => undefined);
    let answer: (saved: string | null) => void = () => undefined;
    const storage = {
      ...createMemoryStorage(),
      getItem: () => new Promise<string | null>(resolve => (answer = resolve)),
    };
    const { store, waitPersist } = createAppStore({ storage, timeout: 5 });
    await waitPersist();
    answer(save({ template: { userId: 'late' } }).get('persistor') ?? null);
    await wait(5);
    expect(store.getState().template.userId).toBeNull();
    vi.restoreAllMocks();
  });
});

it('forgets everything but the content bundles at a reset, also on disk', async () => {
  const saved = new Map<string, string>();
  const { store, persistor } = await start(saved);
  const fresh = store.getState();
  const bundle = { _version: 3 };
  store.dispatch(setUserIdAction('ann'));
  store.dispatch(setUserActive(true));
  store.dispatch(setLfpFilters({ ...LFP_BASE_FILTER, mature: true }));
  store.dispatch(setLocalBundle('rules', bundle));
  store.dispatch(resetStoreAction());
  expect(store.getState()).toEqual({
    ...fresh,
    bundle: { localBundles: { rules: bundle }, remoteBundles: {} },
  });

  await persistor.flush();
  expect(saved.get('persistor')).not.toContain('ann');
});

it('hands list data over by field, without sharing it', async () => {
  const { store } = await start();
  const options = [{ id: 1 }];
  store.dispatch(setListSelectorParams({ field: 'language' }));
  store.dispatch(setListSelectorData('language', options));
  store.dispatch(setListSelectorData('rpg', options));
  options[0] = { id: 2 };
  store.dispatch(clearListSelector('language'));
  expect(store.getState().listSelector).toEqual({
    listSelectorParams: {},
    listSelectorData: { rpg: [{ id: 1 }] },
    listSelectorSelected: {},
    listSelectorFunctions: {},
  });
});

it('takes the user id from a user record', async () => {
  const { store } = await start();
  store.dispatch(setUser({ id: 'ann' }));
  expect(store.getState().template.userId).toBe('ann');
  store.dispatch(setUser());
  expect(store.getState().template).toMatchObject({ user: undefined, userId: undefined });
});
