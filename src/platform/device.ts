import * as Device from 'expo-device';
import { Paths } from 'expo-file-system';
import { getLocales } from 'expo-localization';
import { type TurboModule, TurboModuleRegistry } from 'react-native';
import type { Device as DeviceContract } from './contracts';

interface SourceCode extends TurboModule {
  getConstants(): { scriptURL?: string };
}

export const device: DeviceContract = {
  getFacts: () => ({
    brand: Device.brand ?? undefined,
    model: Device.modelName ?? undefined,
    manufacturer: Device.manufacturer ?? undefined,
    systemName: Device.osName ?? undefined,
    systemVersion: Device.osVersion ?? undefined,
    apiLevel: Device.platformApiLevel ?? undefined,
    freeDiskSpace: Paths.availableDiskSpace,
    totalMemory: Device.totalMemory ?? undefined,
    isEmulator: !Device.isDevice,
    isTablet: Device.deviceType === Device.DeviceType.TABLET,
  }),
  getLocales: () => getLocales().map(locale => locale.languageTag),
  getCodeAddress: () => {
    // Expo's own constants know the bundler only in some kinds of development build.
    const address = TurboModuleRegistry.get<SourceCode>('SourceCode')?.getConstants().scriptURL;
    return address?.startsWith('http') ? address : undefined; // else a file of the installed app
  },
};
