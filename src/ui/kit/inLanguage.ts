/**
 * For a text in another language than the app's, so that a screen reader speaks it as its own people do. Browsers would draw
 * a whole row from right to left for an Arabic name in it.
 */
export const inLanguage = (language?: string): object =>
  language ? { lang: language, dir: 'ltr', accessibilityLanguage: language } : {};
