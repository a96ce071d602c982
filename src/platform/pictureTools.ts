import { ImageManipulator, type ImageManipulatorContext, SaveFormat } from 'expo-image-manipulator';
import { Platform } from 'react-native';
import type { PictureTools } from './contracts';
import { putOnWhite } from './WhiteGround';

/** Nobody sees what is lost here, before the picture is cut. */
const OPEN_QUALITY = 0.95;

/** iOS itself lays white below transparent pixels. */
const needsGround = (uri: string) => Platform.OS === 'android' && /\.(png|webp|gif)$/i.test(uri);

const save = async (
  work: ImageManipulatorContext,
  options: { compress: number; format?: SaveFormat; base64?: boolean },
) => (await work.renderAsync()).saveAsync({ format: SaveFormat.JPEG, ...options });

export const pictureTools: PictureTools = {
  load: async () => undefined,
  open: async (uri, maxSide) => {
    const picture = await ImageManipulator.manipulate(uri).renderAsync();
    const { width, height } = picture;
    const work = ImageManipulator.manipulate(picture);
    if (Math.max(width, height) > maxSide) {
      work.resize(width > height ? { width: maxSide } : { height: maxSide });
    }
    return needsGround(uri)
      ? putOnWhite(await save(work, { compress: 1, format: SaveFormat.PNG }))
      : save(work, { compress: OPEN_QUALITY });
  },
  cut: async ({ uri }, { turns, part: { x, y, width, height }, size, quality }) => {
    const work = ImageManipulator.manipulate(uri)
      .rotate(turns * 90)
      .crop({ originX: x, originY: y, width, height })
      .resize(size);
    const { base64 } = await save(work, { compress: quality, base64: true });
    return `data:image/jpeg;base64,${base64}`;
  },
};
