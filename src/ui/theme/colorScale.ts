const row = (name: string, colors: string) =>
  Object.fromEntries(colors.split(' ').map((color, i) => [`${name}-${(i + 1) * 100}`, color]));

/** The app's own colours; they replace the palette's values of the same keys in both themes. */
export const APP_COLOR_SCALE: Record<string, string> = {
  ...row(
    'color-basic',
    '#ffffff #F1F1F1 #EAEAEA #D5D5D5 #C9C9C9 #999999 #7E7E7E #3A3A3A #2E2E2E #222222 #161616',
  ),
  ...row('color-primary', '#DFDBFD #BFB8FC #9D92F6 #8175ED #574AE2 #4036C2 #2D25A2 #1D1783 #120E6C'),
  ...row('color-secondary', '#FFECDD #FFD5BC #FFB89B #FF9C82 #FF6F59 #DB4941 #B72C30 #931C28 #7A1124'),
  ...row('color-success', '#CBFCDD #99FAC5 #65F2B2 #3EE6AA #06D6A0 #04B89A #039A90 #01787C #015966'),
  ...row('color-info', '#CFE7FC #A0CCFA #6FA9F2 #4B89E5 #165cd4 #1047B6 #0B3498 #07247A #041965'),
  ...row('color-warning', '#FEF2CB #FDE098 #FACA64 #F6B33E #F18F01 #CF7200 #AD5800 #8B4100 #733100'),
  ...row('color-danger', '#FDE2D9 #FCBFB3 #F7948C #EF6E70 #E54052 #C42E4C #A42047 #84143F #6D0C3A'),
  transparent: 'transparent',
};

/** @public */
export const FIXED_COLORS = {
  notificationIcon: '#3366FF',
  oldZUNDColor: '#952093',
  transparent: 'transparent',
} as const;
