import { device } from '../platform/device';
import { opener } from '../platform/opener';
import { logEvent } from './analytics';
import { LINKS } from './clientConstants';
import { getServerPage, usesLocalServer } from './cloud/settings';
import { DYNAMIC_LINKS, SITE_URL, TERMS_URL } from './constants';
import buildConfig, { isMobile } from './env';
import { unknownError } from './errors';
import { host } from './host';
import { openInvitation } from './invitation';
import { store } from './store';
import { Toast } from './toast';

// Invitations

/** True when the link was an invitation; the caller handles any other. */
export const handleDeepLinkUrl = (link: string) => {
  const [, inviteCode] = new RegExp(`^.*${DYNAMIC_LINKS.INVITE_BY_LINK}/(.+)$`).exec(link) ?? [];
  if (!inviteCode) return false;
  openInvitation(inviteCode);
  return true;
};

// Addresses

/** Links come from other users: no other scheme may run or open anything. */
const SAFE_ADDRESS = /^(https?|mailto|tel|zund):/i;

export const checkIsSafeAddress = (address: string) => SAFE_ADDRESS.test(address);

/** In place of the platform's own error, which names the address: what people write stays out of the log. */
const reportFailure = (context: string) => unknownError(new Error('An address was not opened'), context);

const getOrigin = (address = '') => /^https?:\/\/[^/?#]+/i.exec(address)?.[0].toLowerCase();

/** The app's own address, and that of the page it runs in, which may be another host's. */
const isOwnPage = (address: string) => {
  const origin = getOrigin(address);
  return !!origin && [buildConfig.URL, device.getCodeAddress()].map(getOrigin).includes(origin);
};

const open = async (address: string, getRefusal: () => string, context: string, sameWindow = false) => {
  try {
    if (checkIsSafeAddress(address) && (await opener.canOpen(address))) {
      await opener.open(address, sameWindow);
    } else {
      Toast.error(getRefusal());
    }
  } catch {
    reportFailure(context);
  }
};

const openPage = (address: string, sameWindow: boolean) =>
  open(
    address,
    () => host.translate('client:template.errors.link', { address }),
    'linkinHelper openUrl',
    sameWindow,
  );

export const openUrl = (address: string) => openPage(address, isOwnPage(address));

export const callTo = (number: string) =>
  open(
    `tel:${number}`,
    () => host.translate('client:template.errors.call', { number }),
    'linkinHelper callTo',
  );

const LEAVING = 'You are about to leave this app to open an external site. Do you wish to proceed?';

export const openUrlWithConfirmation = (address: string, message = LEAVING) =>
  host.confirm({
    title: 'Opening an external site',
    message,
    confirmText: 'Proceed',
    onConfirm: () => void openUrl(address),
  });

export const sendWhatsappMessage = async (phone: string, text = '') => {
  const message = `send?phone=${encodeURIComponent(phone)}&text=${encodeURIComponent(text)}`;
  const inApp = `whatsapp://${message}`;
  try {
    // A browser cannot tell whether the app is there.
    if (isMobile && (await opener.canOpen(inApp))) await opener.open(inApp);
    else await openUrl(`${buildConfig.WHATSAPP}/${message}`);
  } catch {
    reportFailure('linkinHelper sendWhatsappMessage');
  }
};

// The app's fixed outside pages. They open beside the app, also those of its own server: what was typed here must stay.

const openBeside = (type: string, address: string) => {
  logEvent('OPEN_LINK', { type });
  return openPage(address, false);
};

/** Nothing for a page that the build does not name: its row or button does not show. */
const createPageOpener = (type: string, address: string) =>
  address === '' ? undefined : () => openBeside(type, address);

export const openDiscordLink = createPageOpener('discord', LINKS.DISCORD);
export const openTwitterLink = createPageOpener('twitter', LINKS.TWITTER);
export const openRedditLink = createPageOpener('reddit', LINKS.REDDIT);
export const openHotsiteLink = createPageOpener('hotsite', SITE_URL);
export const openTranslationGuidelinesLink = createPageOpener(
  'translation',
  SITE_URL && `${SITE_URL}/Zund_Translation_Guidelines.pdf`,
);

/** In the app's language, where somebody chose one: else the page follows the browser, as the app does. */
const openServerPage = (type: string, path: string) => {
  const { locale } = store.getState().template;
  return openBeside(type, getServerPage(locale ? `${path}?lang=${locale}` : path));
};

export const openTermsLink = () =>
  TERMS_URL ? openBeside('terms', TERMS_URL) : openServerPage('terms', '/terms');
/** Where the mails of a local server lie, which sends none. */
export const openOutbox = usesLocalServer ? () => openServerPage('outbox', '/outbox') : undefined;
