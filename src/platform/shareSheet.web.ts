import type { ShareSheet } from './contracts';

export const shareSheet: ShareSheet = {
  canShareText: false,
  shareText: async () => {
    throw new Error('A browser has no share sheet for texts');
  },
  sharePicture: async (address, fileName) => {
    const answer = await fetch(address);
    if (!answer.ok) throw new Error(`The picture could not be loaded: ${answer.status}`);
    const link = document.createElement('a');
    link.href = URL.createObjectURL(await answer.blob());
    link.download = fileName;
    link.click();
    URL.revokeObjectURL(link.href);
  },
};
