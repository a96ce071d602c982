import { type CompareOperator, compare } from 'compare-versions';
import buildConfig, { isIOS } from '../../core/env';
import { internalError } from '../../core/errors';
import { opener } from '../../platform/opener';

/** Nothing, which counts as false, for a text that is no version. */
export const compareVersions = (
  a: string,
  b: string,
  operator: Extract<CompareOperator, '>=' | '<' | '>'>,
) => {
  try {
    return compare(a, b, operator);
  } catch (error) {
    internalError(error, 'compareVersion');
    return undefined;
  }
};

const getStorePage = () =>
  isIOS
    ? `itms-apps://itunes.apple.com/app/${buildConfig.APP_STORE_ID}`
    : `https://play.google.com/store/apps/details?id=${buildConfig.BUNDLE_ID}`;

const openStorePage = async () => {
  const page = getStorePage();
  if (await opener.canOpen(page)) await opener.open(page);
};

/** A device without a store stays where it is. */
export const openAppStorePage = () => void openStorePage().catch(() => undefined);
