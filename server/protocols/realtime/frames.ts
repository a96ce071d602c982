const FRAME_LENGTH = 16_384;

/** A long message travels as a frame with the number of parts, then the parts. */
export const toFrames = (message: unknown): string[] => {
  let text = JSON.stringify(message);
  if (text.length <= FRAME_LENGTH) return [text];
  // A character of two units would not survive a cut through its middle.
  text = text.replace(/[\ud800-\udfff]/g, unit => `\\u${unit.charCodeAt(0).toString(16)}`);
  const parts = Array.from({ length: Math.ceil(text.length / FRAME_LENGTH) }, (_, i) =>
    text.slice(i * FRAME_LENGTH, (i + 1) * FRAME_LENGTH),
  );
  return [String(parts.length), ...parts];
};

/**
 * Takes frames one by one; gives the message with its last part. Keep-alives give nothing. A message of more than `most`
 * frames fails before any of them is kept.
 */
export const createFrameReader = (most: () => number) => {
  let parts: string[] = [];
  let missing = 0;
  return (frame: string): unknown => {
    if (frame.length > FRAME_LENGTH) throw new RangeError('frame too long');
    if (!missing) {
      if (frame === '0') return undefined;
      if (/^\d{1,6}$/.test(frame)) {
        missing = Number(frame);
        if (missing > most()) throw new RangeError('message too long');
        return undefined;
      }
      return JSON.parse(frame);
    }
    parts.push(frame);
    if (--missing) return undefined;
    const text = parts.join('');
    parts = [];
    return JSON.parse(text);
  };
};
