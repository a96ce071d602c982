import type { ReactNode } from 'react';
import { REMOTE_CONFIG, useRemoteSetting } from '../../core/cloud';
import buildConfig from '../../core/env';
import { lazyScreen } from '../navigation/lazyScreen';
import { compareVersions } from './versions';

const OutdatedPage = lazyScreen(() => import('./OutdatedPage').then(code => code.default));

export function MinVersionChecker({ children }: { children: ReactNode }) {
  const minimum = useRemoteSetting(REMOTE_CONFIG.VERSION_MIN, '0.0.0');
  return compareVersions(buildConfig.VERSION, minimum, '>=') ? children : <OutdatedPage />;
}
