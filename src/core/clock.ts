let serverOffset = 0;

/** Milliseconds that the server's clock is ahead of this device's. */
export const setServerOffset = (milliseconds: number) => {
  serverOffset = milliseconds;
};

/** The time now, as the server sees it: for everything that is stored or compared with stored times. */
export const getSyncTimestamp = () => new Date(Date.now() + serverOffset);
