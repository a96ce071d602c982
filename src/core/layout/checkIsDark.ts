/** A theme names the signs of the status bar, which are light on a dark ground. */
export const checkIsDark = ({ statusBar }: { statusBar?: string }) => statusBar === 'light-content';
