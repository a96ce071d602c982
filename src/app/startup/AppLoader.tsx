import { type ReactNode, useEffect, useState } from 'react';
import { fetchRemoteConfig, loadAuth } from '../../core/cloud';
import { waitPersist } from '../../core/store';
import { getLocale, i18n } from '../../i18n';

const load = async () => {
  await Promise.all([fetchRemoteConfig(), loadAuth(), waitPersist()]);
  await i18n.init({ lng: getLocale() });
};

/** Holds the app back until it knows its settings, who is signed in, and its language. A failure must not keep it closed. */
export function AppLoader({ children }: { children: ReactNode }) {
  const [isLoading, setLoading] = useState(true);
  useEffect(() => {
    const open = () => setLoading(false);
    load().then(open, open);
  }, []);
  return isLoading ? null : children;
}
