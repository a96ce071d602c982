import Constants from 'expo-constants';
import * as Device from 'expo-device';
import { Paths } from 'expo-file-system';
import { getLocales } from 'expo-localization';
import type { Device as DeviceContract } from './contracts';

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
    const host = Constants.expoConfig?.hostUri;
    return host && `http://${host}`;
  },
};
