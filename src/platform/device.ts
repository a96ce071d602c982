import * as Application from 'expo-application';
import * as Device from 'expo-device';
import { Paths } from 'expo-file-system';
import { getLocales } from 'expo-localization';
import { Platform, type TurboModule, TurboModuleRegistry } from 'react-native';
import { initialWindowMetrics } from 'react-native-safe-area-context';
import type { Device as DeviceContract } from './contracts';

interface SourceCode extends TurboModule {
  getConstants(): { scriptURL?: string };
}

/** A status bar alone is no higher. */
const PLAIN_TOP = 28;

const getUniqueId = async () =>
  Platform.OS === 'android' ? Application.getAndroidId() : await Application.getIosIdForVendorAsync();

export const device: DeviceContract = {
  getFacts: () => ({
    brand: Device.brand ?? undefined,
    model: Device.modelName ?? undefined,
    manufacturer: Device.manufacturer ?? undefined,
    systemName: Device.osName ?? undefined,
    systemVersion: Device.osVersion ?? undefined,
    baseOS: Device.osBuildFingerprint ?? Device.osBuildId ?? undefined,
    apiLevel: Device.platformApiLevel ?? undefined,
    freeDiskSpace: Paths.availableDiskSpace,
    totalMemory: Device.totalMemory ?? undefined,
    isEmulator: !Device.isDevice,
    isTablet: Device.deviceType === Device.DeviceType.TABLET,
    hasNotch: (initialWindowMetrics?.insets.top ?? 0) > PLAIN_TOP,
  }),
  getInstallFacts: async () => ({
    uniqueId: (await getUniqueId()) ?? undefined,
    readableVersion: `${Application.nativeApplicationVersion}.${Application.nativeBuildVersion}`,
    bundleId: Application.applicationId ?? undefined,
    firstInstallTime: (await Application.getInstallationTimeAsync())?.getTime(),
    lastUpdateTime:
      Platform.OS === 'android' ? (await Application.getLastUpdateTimeAsync()).getTime() : undefined,
  }),
  getLocales: () => getLocales().map(locale => locale.languageTag),
  setLanguage: () => undefined,
  getCodeAddress: () => {
    // Expo's own constants know the bundler only in some kinds of development build.
    const address = TurboModuleRegistry.get<SourceCode>('SourceCode')?.getConstants().scriptURL;
    return address?.startsWith('http') ? address : undefined; // else a file of the installed app
  },
};
