import type { BuildValues } from './buildValues';

export interface Environment {
  isDev: boolean;
  isHom: boolean;
  isProd: boolean;
}

export type BuildConfig = BuildValues & Environment;

export const getEnvironment = (env?: string): Environment => ({
  isDev: !env || env === 'dev',
  isHom: env === 'hom',
  isProd: env === 'prod',
});

/** The build configuration for modules that the server loads too and that therefore can't import `env`. */
const envRef: { current?: BuildConfig } = {};

export const setEnvRef = (configuration: BuildConfig) => {
  envRef.current = configuration;
};

export default envRef;
