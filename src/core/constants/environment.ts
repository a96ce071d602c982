/*
 * Settles the environment once, on import: the one in `envRef`, else the build's.
 */
import { buildValues } from '../buildValues';
import envRef, { getEnvironment } from '../envRef';

const environment = envRef.current ?? getEnvironment(buildValues.ENV);
export const isDev = environment.isDev;
export const isHom = environment.isHom;
export const isProd = environment.isProd;
