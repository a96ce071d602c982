/** Tells the tabs of a browser apart, also after a reload. An app is but one. */
export const tabId: string = 'app';
