import { getCorner, type Point, savePictures } from './draw';

// Draws the small pictures beside names anew after a change here: `node scripts/run.mjs scripts/avatarPictures.ts`

const FOLDER = 'common/assets/avatars';

/** A twenty-sided die seen onto one face, in five steps of one colour; the light comes from the upper left. */
const drawDie = (light: string, steps: readonly string[]) => {
  const inner = [90, 210, 330].map(degrees => getCorner(degrees, 0.6));
  const outer = [90, 150, 210, 270, 330, 30].map(degrees => getCorner(degrees, 0.98));
  const draw = (fill: string | undefined, ...corners: (Point | undefined)[]) =>
    `<polygon points="${corners.join(' ')}" fill="${fill}" stroke="${fill}" stroke-width=".015" stroke-linejoin="round" />`;
  const [top, left, right] = inner;
  const [o0, o1, o2, o3, o4, o5] = outer;
  return [
    draw(steps[0], top, o0, o1),
    draw(steps[1], top, o1, left),
    draw(steps[2], left, o1, o2),
    draw(steps[3], left, o2, o3),
    draw(steps[3], left, o3, right),
    draw(steps[4], right, o3, o4),
    draw(steps[4], right, o4, o5),
    draw(steps[2], right, o5, top),
    draw(steps[1], top, o5, o0),
    draw(light, top, left, right),
  ].join('');
};

const VIOLET = ['#9d92f6', '#8175ed', '#6a5be8', '#4a3cc9', '#2d25a2'];
const WHITE = ['#f4f2ff', '#e3dfff', '#cfc9fb', '#b7aff3', '#a297ea'];

const PICTURES = [
  { file: 'dice.png', size: 160, content: drawDie('#bfb8fc', VIOLET) },
  {
    // The app's die with a face: the voice of the app itself.
    file: 'zund-bot.png',
    size: 240,
    content: `<rect x="-1" y="-1" width="2" height="2" fill="#574ae2" />
      <g transform="scale(.88)">${drawDie('#fff', WHITE)}
        <g fill="#2d25a2"><ellipse cx="-.17" cy=".02" rx=".06" ry=".09" /><ellipse cx=".17" cy=".02" rx=".06" ry=".09" /></g>
        <path d="M-.1,.17 q.1,.08 .2,0" fill="none" stroke="#2d25a2" stroke-width=".05" stroke-linecap="round" /></g>`,
  },
  {
    // Seen at 12 to 18 points on any ground, hence few shapes and a dark edge.
    file: 'sword.png',
    size: 72,
    content: `<g transform="rotate(45)" stroke="#5c3a05" stroke-width=".09" stroke-linejoin="round">
      <path d="M-.15,.36 V-.95 L0,-1.25 L.15,-.95 V.36 z" fill="#fff3d0" />
      <path d="M0,.36 V-1.25 L.15,-.95 V.36 z" fill="#f6c560" stroke="none" />
      <rect x="-.1" y=".5" width=".2" height=".45" fill="#b45f1b" />
      <rect x="-.46" y=".34" width=".92" height=".2" rx=".1" fill="#f6a623" />
      <circle cy="1.04" r=".15" fill="#f6a623" /></g>`,
  },
];

await savePictures(
  FOLDER,
  PICTURES.map(({ file, size, content }) => ({
    file,
    width: size,
    content: `<svg width="${size}" height="${size}" viewBox="-1 -1 2 2" style="display:block">${content}</svg>`,
  })),
);
