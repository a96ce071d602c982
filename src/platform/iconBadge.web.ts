import type { ShowIconBadge } from './contracts';

const COLOR = '#e0334f';

const addDot = async (address: string) => {
  const icon = new Image();
  icon.src = address;
  await icon.decode();
  const canvas = document.createElement('canvas');
  const side = icon.naturalWidth;
  canvas.width = side;
  canvas.height = side;
  const pen = canvas.getContext('2d');
  if (!pen) return address;
  pen.drawImage(icon, 0, 0, side, side);
  const drawDisc = (share: number) => {
    pen.beginPath();
    pen.arc(side * 0.74, side * 0.26, side * share, 0, 2 * Math.PI);
    pen.fill();
  };
  // A gap around the dot keeps it apart from the picture, whatever colour the tab has.
  pen.globalCompositeOperation = 'destination-out';
  drawDisc(0.32);
  pen.globalCompositeOperation = 'source-over';
  pen.fillStyle = COLOR;
  drawDisc(0.25);
  return canvas.toDataURL();
};

let plain: string | undefined;
let dotted: Promise<string> | undefined;
let isWanted = false;

/** A dot in the tab's icon: a number would be too small to read there. */
export const showIconBadge: ShowIconBadge = async count => {
  isWanted = count > 0;
  const link = globalThis.document?.querySelector<HTMLLinkElement>('link[rel~=icon]');
  if (!link) return;
  plain ??= link.href;
  if (isWanted) dotted ??= addDot(plain);
  const address = isWanted && dotted ? await dotted : plain;
  // Meanwhile all may have been read.
  link.href = isWanted ? address : plain;
};
