export interface Section<T, Title = unknown> {
  title: Title;
  data: T[];
}

/** Groups by the value of a field, in the order in which the values first occur; items without a value are left out. */
export const listToSection = <T extends object, K extends keyof T>(
  list: readonly T[] | null | undefined,
  field: K,
) => {
  const sections = new Map<T[K], Section<T, NonNullable<T[K]>>>();
  for (const item of list ?? []) {
    const title = item[field];
    if (!title) continue;
    const section = sections.get(title);
    if (section) section.data.push(item);
    else sections.set(title, { title, data: [item] });
  }
  return [...sections.values()];
};

/** Fits a size into a square, keeping its proportions. */
export const resizeWithAspectRatio = (width: number, height: number, maximum: number) => {
  const scale = maximum / Math.max(width, height);
  if (scale >= 1) return { width, height };
  return width > height
    ? { width: maximum, height: height * scale }
    : { width: width * scale, height: maximum };
};

/** Reads a file of the browser as a data URL. */
export const toBase64 = (file: Blob) =>
  new Promise<string>((resolve, reject) => {
    const reader = new FileReader();
    reader.onloadend = () => {
      if (typeof reader.result === 'string') resolve(reader.result);
      else reject(reader.error ?? new Error('unreadable file'));
    };
    reader.readAsDataURL(file);
  });
