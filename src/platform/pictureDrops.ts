import type { PictureDrops } from './contracts';

export const pictureDrops: PictureDrops = { listen: () => () => undefined };
