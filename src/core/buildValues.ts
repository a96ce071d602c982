import { config as defaults, version } from '../../package.json';

const text = (value = '') => value;

/**
 * What a build is given, each as EXPO_PUBLIC_<KEY> in its environment; a value that is not given is an empty text.
 * The bundler replaces only names that are written out whole, so nothing here may compute one.
 */
export const buildValues = {
  /** Absent or "dev", "hom" or "prod". */
  ENV: text(process.env.EXPO_PUBLIC_ENV),
  VERSION: process.env.EXPO_PUBLIC_VERSION || version,
  BUILD: process.env.EXPO_PUBLIC_BUILD || defaults.build,
  BUNDLE_ID: process.env.EXPO_PUBLIC_BUNDLE_ID || defaults.bundleId,
  DISPLAY_NAME: process.env.EXPO_PUBLIC_DISPLAY_NAME || defaults.displayName,
  APP_STORE_ID: text(process.env.EXPO_PUBLIC_APP_STORE_ID),

  /** The web app's own address. */
  URL: text(process.env.EXPO_PUBLIC_URL),
  /** Hosts of the two deep-link prefixes; links to the second are resolved first. */
  WEBSITE: text(process.env.EXPO_PUBLIC_WEBSITE),
  DEEP_LINK: text(process.env.EXPO_PUBLIC_DEEP_LINK),
  SITE_URL: text(process.env.EXPO_PUBLIC_SITE_URL),
  DISCORD: text(process.env.EXPO_PUBLIC_DISCORD),
  TWITTER: text(process.env.EXPO_PUBLIC_TWITTER),
  REDDIT: text(process.env.EXPO_PUBLIC_REDDIT),
  /** The web address behind which a WhatsApp message can be prepared. */
  WHATSAPP: text(process.env.EXPO_PUBLIC_WHATSAPP),

  SENTRY: text(process.env.EXPO_PUBLIC_SENTRY),
  FIREBASE_API_KEY: text(process.env.EXPO_PUBLIC_FIREBASE_API_KEY),
  FIREBASE_PROJECT_ID: text(process.env.EXPO_PUBLIC_FIREBASE_PROJECT_ID),
  FIREBASE_SENDER_ID: text(process.env.EXPO_PUBLIC_FIREBASE_SENDER_ID),
  FIREBASE_APP_ID: text(process.env.EXPO_PUBLIC_FIREBASE_APP_ID),
  FIREBASE_MEASUREMENT_ID: text(process.env.EXPO_PUBLIC_FIREBASE_MEASUREMENT_ID),
  /** Which services run on this machine instead of in the cloud. */
  FIREBASE_LOCAL: text(process.env.EXPO_PUBLIC_FIREBASE_LOCAL),

  GOOGLE_CLIENT_ID: text(process.env.EXPO_PUBLIC_GOOGLE_CLIENT_ID),
  GOOGLE_WEB_CLIENT_ID: text(process.env.EXPO_PUBLIC_GOOGLE_WEB_CLIENT_ID),
  FACEBOOK_APP_ID: text(process.env.EXPO_PUBLIC_FACEBOOK_APP_ID),
  APPLE_SERVICE_ID: text(process.env.EXPO_PUBLIC_APPLE_SERVICE_ID),
  APPLE_RETURN_URL: text(process.env.EXPO_PUBLIC_APPLE_RETURN_URL),

  ANDROID_INTERSTITIAL: text(process.env.EXPO_PUBLIC_ANDROID_INTERSTITIAL),
  IOS_INTERSTITIAL: text(process.env.EXPO_PUBLIC_IOS_INTERSTITIAL),
  ANDROID_BANNER_CAMPAIGN: text(process.env.EXPO_PUBLIC_ANDROID_BANNER_CAMPAIGN),

  /**
   * Fill the sign-in form of a developer. The condition stands here, and whole, so that the bundler drops both values
   * from a production build.
   */
  USER_EMAIL: process.env.EXPO_PUBLIC_ENV === 'prod' ? '' : text(process.env.EXPO_PUBLIC_USER_EMAIL),
  USER_PASSWORD: process.env.EXPO_PUBLIC_ENV === 'prod' ? '' : text(process.env.EXPO_PUBLIC_USER_PASSWORD),

  /** One part of the passphrase of enciphered message texts. */
  CAKE: text(process.env.EXPO_PUBLIC_CAKE),
};

export type BuildValues = typeof buildValues;
