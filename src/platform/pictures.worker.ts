/// <reference lib="webworker" />
/** Reads, turns and cuts pictures beside the page, which would stand still while it works on a large one. */
import type { PictureCut, PictureSize } from './contracts';

const QUARTER = Math.PI / 2;
/** Nobody sees what is lost here, before the picture is cut. */
const OPEN_QUALITY = 0.95;

const read = async (uri: string) => createImageBitmap(await (await fetch(uri)).blob());

const paint = (
  { width, height }: PictureSize,
  quality: number,
  draw: (context: OffscreenCanvasRenderingContext2D) => void,
) => {
  const canvas = new OffscreenCanvas(width, height);
  const context = canvas.getContext('2d');
  if (!context) throw new Error('No canvas to draw on');
  // A JPEG has no transparent pixels: they would come out black.
  context.fillStyle = '#fff';
  context.fillRect(0, 0, width, height);
  context.imageSmoothingQuality = 'high';
  draw(context);
  return canvas.convertToBlob({ type: 'image/jpeg', quality });
};

const jobs = {
  open: async (uri: string, maxSide: number) => {
    const picture = await read(uri);
    const scale = Math.min(1, maxSide / Math.max(picture.width, picture.height));
    const width = Math.max(1, Math.round(picture.width * scale));
    const height = Math.max(1, Math.round(picture.height * scale));
    const file = await paint({ width, height }, OPEN_QUALITY, context =>
      context.drawImage(picture, 0, 0, width, height),
    );
    return { file, width, height };
  },

  cut: async (uri: string, { turns, part, size, quality }: PictureCut) => {
    const picture = await read(uri);
    const { width, height } = picture;
    const isOnItsSide = turns % 2 === 1;
    const file = await paint(size, quality, context => {
      context.scale(size.width / part.width, size.height / part.height);
      context.translate(-part.x, -part.y);
      context.translate((isOnItsSide ? height : width) / 2, (isOnItsSide ? width : height) / 2);
      context.rotate(turns * QUARTER);
      context.drawImage(picture, -width / 2, -height / 2);
    });
    return new FileReaderSync().readAsDataURL(file);
  },
};
export type PictureJobs = typeof jobs;

self.onmessage = async ({ data: { kind, args } }: MessageEvent<{ kind: keyof PictureJobs; args: never }>) => {
  try {
    self.postMessage({ result: await (jobs[kind] as (...given: unknown[]) => unknown)(...(args as [])) });
  } catch (error) {
    self.postMessage({ error: String(error) });
  }
};
