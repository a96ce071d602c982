import { initialWindowMetrics } from 'react-native-safe-area-context';
import { isWeb } from '../env';

// Window widths, in points; a screen is large from LARGE_SCREEN_WIDTH on.
export const EXTRA_SMALL_SCREEN_WIDTH = 0;
export const SMALL_SCREEN_WIDTH = 576;
export const MEDIUM_SCREEN_WIDTH = 768;
export const LARGE_SCREEN_WIDTH = 992;
export const EXTRA_LARGE_SCREEN_WIDTH = 1024;

/** Without a notch the status bar takes 20 points on iOS and 24 on Android. */
const hasNotch = (initialWindowMetrics?.insets.top ?? 0) > 24;

/** Side panels, and the drawer beside a campaign's chat, where there is room. */
export const MODAL_WIDTH = 400;
export const POPUP_WIDTH = 500;
/** Of what rises from below: on a tablet longer lines would be hard to read. */
export const SHEET_WIDTH = 640;
export const MODAL_TOP = hasNotch ? 60 : 30;
export const HALF_MODAL_TOP = 300;
/** The screen behind a modal keeps its size. */
export const MODAL_CARD_SCALE = 1;

export const MODAL_MOBILE_STYLE_OPTIONS = {
  DEFAULT: 'DEFAULT',
  /** The card slides up and stops MODAL_TOP below the top. */
  SHRINK: 'SHRINK',
} as const;
export const MODAL_MOBILE_STYLE: keyof typeof MODAL_MOBILE_STYLE_OPTIONS = MODAL_MOBILE_STYLE_OPTIONS.SHRINK;

/** Of the column that messages, senders bar and toolbar share; their grounds run the full width. */
export const CHAT_WIDTH = 820;

export const DRAWER_WIDTH = 320;
/** In a very small window what lies below a drawer still shows: a press there closes it. */
export const getDrawerWidth = (windowWidth: number) => Math.min(DRAWER_WIDTH, windowWidth - 40);

const ROOMY_WIDTH = 1200;
/** Of what stands at the right of a large window: one that is hardly large needs the room for the chat itself. */
export const getPanelWidth = (windowWidth: number) =>
  windowWidth < ROOMY_WIDTH ? DRAWER_WIDTH : MODAL_WIDTH;

export const CHAT_INPUT_MAX_HEIGHT = isWeb ? 145 : 110;

export const STATUS_BAR_TYPES = {
  /** Also tells that data is being updated. */
  COMPLETE: 'COMPLETE',
  OFFLINE_DETECTION_ONLY: 'OFFLINE_DETECTION_ONLY',
} as const;
export const STATUS_BAR_TYPE: keyof typeof STATUS_BAR_TYPES = STATUS_BAR_TYPES.OFFLINE_DETECTION_ONLY;
