import { resolveDynamicLink } from '../../core/dynamicLinks';
import { callTo, handleDeepLinkUrl, openUrl } from '../../core/links';
import type { LinkKind } from '../../messaging/text/links';

const HAS_SCHEME = /^https?:/i;

/** An invitation opens in the app, whatever short link led to it. */
export const onUrlPress = async (link: string) => {
  const address = HAS_SCHEME.test(link) ? link : `https://${link}`;
  const resolved = await resolveDynamicLink(address).catch(() => undefined);
  if (!resolved || !handleDeepLinkUrl(resolved.url)) await openUrl(address);
};
export const onPhonePress = (number: string) => callTo(number);
export const onEmailPress = (address: string) => openUrl(`mailto:${address}`);

export const LINK_PRESSES: Record<LinkKind, (target: string) => Promise<void>> = {
  web: onUrlPress,
  phone: onPhonePress,
  mail: onEmailPress,
};
