import type { Opener } from './contracts';

export const opener: Opener = {
  canOpen: async () => true,
  open: async (address, sameWindow) => {
    // A dialler or mail program takes over; a new window would stay behind empty.
    const leavesBrowser = !/^https?:/i.test(address);
    if (sameWindow || leavesBrowser) window.location.assign(address);
    else window.open(address, '_blank', 'noopener,noreferrer');
  },
};
