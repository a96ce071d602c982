/** Browsers and Node bring their own `crypto`. */
export const provideStrongRandom = () => undefined;
