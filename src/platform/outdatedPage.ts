import type { ReloadOutdatedPage } from './contracts';

export const reloadOutdatedPage: ReloadOutdatedPage = async () => false;
