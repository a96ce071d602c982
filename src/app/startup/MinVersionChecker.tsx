import { lazy, type ReactNode, Suspense } from 'react';
import { getRemoteConfig, REMOTE_CONFIG } from '../../core/cloud';
import buildConfig from '../../core/env';
import { compareVersions } from './versions';

const OutdatedPage = lazy(() => import('./OutdatedPage'));

export function MinVersionChecker({ children }: { children: ReactNode }) {
  const minimum = getRemoteConfig(REMOTE_CONFIG.VERSION_MIN, '0.0.0');
  if (compareVersions(buildConfig.VERSION, minimum, '>=')) return children;
  return (
    <Suspense fallback={null}>
      <OutdatedPage />
    </Suspense>
  );
}
