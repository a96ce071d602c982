import { readFileSync } from 'node:fs';
import { getCorner, type Point, savePictures } from './draw';

// Draws the app's pictures anew after a change here: `node scripts/run.mjs scripts/icons.ts`

const FOLDER = 'common/assets/icons';
const PRIMARY = '#4729e2';
const FONT = readFileSync(
  'node_modules/@expo-google-fonts/nunito-sans/800ExtraBold/NunitoSans_800ExtraBold.ttf',
);

interface Picture {
  file: string;
  size: number;
  /** Part of the picture's width that the die takes. */
  share: number;
  ground?: string;
  radius?: number;
  /** Small pictures show the die without its number. */
  isPlain?: boolean;
  isFlat?: boolean;
}

const PICTURES: Picture[] = [
  { file: 'icon.png', size: 1024, share: 0.72, ground: PRIMARY },
  // Android cuts its shape out of the middle two thirds.
  { file: 'adaptive.png', size: 1024, share: 0.5 },
  { file: 'monochrome.png', size: 1024, share: 0.5, isFlat: true },
  { file: 'notification.png', size: 96, share: 0.92, isPlain: true, isFlat: true },
  { file: 'splash.png', size: 512, share: 0.96 },
  { file: 'favicon.png', size: 64, share: 0.8, ground: PRIMARY, radius: 0.22, isPlain: true },
];

/** A twenty-sided die seen straight onto one face: that face, its three neighbours and the six at the rim. */
const drawDie = ({ isPlain, isFlat }: Picture) => {
  const golden = (1 + Math.sqrt(5)) / 2;
  const f = (corner: number) => getCorner(90 - 120 * corner, 1 / golden);
  const r = (corner: number) => getCorner(90 - 60 * corner, 1);
  // The light comes from the upper left.
  const faces: [number, Point, Point, Point][] = [
    [1, f(0), f(1), f(2)],
    [0.72, f(0), f(1), r(1)],
    [0.6, f(1), f(2), r(3)],
    [0.84, f(2), f(0), r(5)],
    [0.78, f(0), r(0), r(1)],
    [0.9, f(0), r(5), r(0)],
    [0.52, f(1), r(1), r(2)],
    [0.42, f(1), r(2), r(3)],
    [0.5, f(2), r(3), r(4)],
    [0.68, f(2), r(4), r(5)],
  ];
  const shapes = faces.map(([light, ...corners]) => {
    const middle = [0, 1].map(
      axis => corners.reduce((sum, corner) => sum + (corner[axis] ?? 0), 0) / 3,
    ) as Point;
    const gap = isPlain ? 0.14 : 0.05;
    const points = corners.map(([x, y]) => [x + (middle[0] - x) * gap, y + (middle[1] - y) * gap].join());
    return `<polygon points="${points.join(' ')}" fill="#fff" stroke="#fff" opacity="${isFlat ? 1 : light}"
      stroke-width=".02" stroke-linejoin="round" />`;
  });
  const number = `<text y=".14" text-anchor="middle" font-size=".4" font-family="Nunito"
    letter-spacing="-.02" ${isFlat ? 'fill="#000"' : `fill="${PRIMARY}"`}>20</text>`;
  // In a flat picture the number is a hole.
  const mask = `<mask id="hole"><rect x="-1" y="-1" width="2" height="2" fill="#fff" />${number}</mask>`;
  if (isPlain) return shapes.join('');
  return isFlat ? `${mask}<g mask="url(#hole)">${shapes.join('')}</g>` : `${shapes.join('')}${number}`;
};

const drawPicture = (picture: Picture) => {
  const { size, share, ground = 'none', radius = 0 } = picture;
  const half = 1 / share;
  return `<style>
      @font-face { font-family: Nunito; src: url(data:font/ttf;base64,${FONT.toString('base64')}) }
    </style>
    <svg width="${size}" height="${size}" viewBox="${-half} ${-half} ${2 * half} ${2 * half}" style="display:block">
      <rect x="${-half}" y="${-half}" width="${2 * half}" height="${2 * half}" rx="${2 * half * radius}" fill="${ground}" />
      ${drawDie(picture)}
    </svg>`;
};

await savePictures(
  FOLDER,
  PICTURES.map(picture => ({ file: picture.file, width: picture.size, content: drawPicture(picture) })),
);
