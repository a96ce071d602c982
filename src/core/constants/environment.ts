import { buildValues } from '../buildValues';
import envRef, { getEnvironment } from '../envRef';

export const { isDev, isHom, isProd } = envRef.current ?? getEnvironment(buildValues.ENV);
