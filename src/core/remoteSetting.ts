/** A value of the remote configuration. App and server read its text alike, and as the cloud's own client does. */
export const readSetting = (text = '') => ({
  asString: () => text,
  asBoolean: () => ['1', 'true', 't', 'yes', 'y', 'on'].includes(text.toLowerCase()),
  asNumber: () => Number(text) || 0,
});

export type Setting = ReturnType<typeof readSetting>;
