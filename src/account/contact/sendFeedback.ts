import { PixelRatio, Platform } from 'react-native';
import { logEvent } from '../../core/analytics';
import { callableSendFeedback } from '../../core/callables';
import buildConfig from '../../core/env';
import { device } from '../../platform/device';

export interface Feedback {
  email: string;
  text: string;
  /** Where the form was opened. */
  context: string;
  campaign?: string;
}

/** Bytes that the app's own values take; not every browser tells. */
const getUsedMemory = () => (performance as { memory?: { usedJSHeapSize?: number } }).memory?.usedJSHeapSize;

/** What helps to understand a fault; what a device keeps to itself is absent. */
const getSystemInfo = async () => {
  const { ENV, DISPLAY_NAME, VERSION, BUILD } = buildConfig;
  const { readableVersion, bundleId, ...install } = await device.getInstallFacts();
  return {
    env: ENV,
    platform: Platform.OS,
    ...device.getFacts(),
    ...install,
    usedMemory: getUsedMemory(),
    fontScale: PixelRatio.getFontScale(),
    zundName: DISPLAY_NAME,
    zundVersion: VERSION,
    zundReadableVersion: readableVersion,
    zundBuild: BUILD,
    zundBundleId: bundleId,
  };
};

export const sendFeedback = async (feedback: Feedback) => {
  logEvent('FEEDBACK_CREATED', { context: feedback.context });
  return await callableSendFeedback({ ...feedback, systemInfo: await getSystemInfo() });
};
