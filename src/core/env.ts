import { Platform } from 'react-native';
import { buildValues } from './buildValues';
import { type BuildConfig, getEnvironment, setEnvRef } from './envRef';
import { provideStrongRandom } from './strongRandom';

provideStrongRandom();

const buildConfig: BuildConfig = { ...buildValues, ...getEnvironment(buildValues.ENV) };

export const { isDev, isHom, isProd } = buildConfig;

export const isWeb = Platform.OS === 'web';
export const isAndroid = Platform.OS === 'android';
export const isIOS = Platform.OS === 'ios';
export const isMobile = !isWeb;

export const isDebug = __DEV__;
export const isRelease = !isDebug;

setEnvRef(buildConfig);

export default buildConfig;
