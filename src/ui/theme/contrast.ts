const getLuminance = (color: string) => {
  const [r = 0, g = 0, b = 0] = [1, 3, 5].map(at => {
    const part = Number.parseInt(color.slice(at, at + 2), 16) / 255;
    return part <= 0.04045 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4;
  });
  return 0.2126 * r + 0.7152 * g + 0.0722 * b;
};

/** Between two colours written as #rrggbb: 1 for the same, 21 for black and white. */
export const getContrast = (a: string, b: string) => {
  const [high = 0, low = 0] = [getLuminance(a), getLuminance(b)].sort((x, y) => y - x);
  return (high + 0.05) / (low + 0.05);
};

/** What large letters need to be read. */
const ENOUGH = 3;

/** For large letters on a colour that people chose: the light one for as long as it can be read. */
export const chooseReadable = (ground: string | undefined, light: string, dark: string) =>
  ground && /^#[\da-f]{6}$/i.test(ground) && getContrast(ground, light) < ENOUGH ? dark : light;
