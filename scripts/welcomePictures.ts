import { readFileSync } from 'node:fs';
import { savePictures } from './draw';

// Draws the sign-in's background and logo anew after a change here: `node scripts/run.mjs scripts/welcomePictures.ts`

const FOLDER = 'common/assets/welcome';
const WIDTH = 1600;
const HEIGHT = 1200;

/** The same landscape at every run. */
const createRandom = (seed: number) => () => {
  seed = (seed * 16807) % 2147483647;
  return seed / 2147483647;
};
const random = createRandom(20);

/** The line of a mountain range: halved again and again, each half moved a little less than the one before. */
const drawRidge = (left: number, right: number, roughness: number, steps: number) => {
  let line = [left, right];
  for (let step = 0, shift = roughness; step < steps; step++, shift *= 0.52) {
    line = line.flatMap((height, i) => {
      const next = line[i + 1];
      return next === undefined ? [height] : [height, (height + next) / 2 + (random() - 0.5) * shift];
    });
  }
  return line.map((height, i) => `${((i * WIDTH) / (line.length - 1)).toFixed(1)},${height.toFixed(1)}`);
};

const drawRange = (fill: string, ...ridge: Parameters<typeof drawRidge>) =>
  `<polygon points="0,${HEIGHT} ${drawRidge(...ridge).join(' ')} ${WIDTH},${HEIGHT}" fill="${fill}" />`;

const drawStars = () =>
  Array.from({ length: 170 }, () => {
    const [x, y] = [random() * WIDTH, random() ** 1.6 * 720];
    const size = 0.6 + random() ** 4 * 2;
    return `<circle cx="${x}" cy="${y}" r="${size}" fill="#fff" opacity="${(0.25 + random() * 0.6) * (1 - y / 900)}" />`;
  }).join('');

const drawTree = (x: number, ground: number, height: number) => {
  const layers = [0, 1, 2, 3].map(i => {
    const [top, width] = [ground - height + (i * height) / 5, (height / 7) * (1 + i * 0.55)];
    return `M${x},${top} l${width},${height / 2.6} h${-2 * width} z`;
  });
  return `<path d="${layers.join(' ')}" />`;
};

const drawForest = (from: number, to: number, ground: number, count: number) =>
  Array.from({ length: count }, (_, i) =>
    drawTree(from + ((to - from) * (i + random() * 0.7)) / count, ground + random() * 22, 60 + random() * 95),
  ).join('');

const WINDOW = '#ffcf8a';

/** On its rock at the left, with somebody still awake. */
const CASTLE = `<g transform="translate(205 628)">
  <path fill="#1d1550" d="M-190,420 L-120,240 L-70,120 L-40,112 L-40,40 h-8 v-16 h10 v7 h8 v-7 h10 v7 h8 v-7 h10 v16 h-8 v44 h30
    v-96 h-8 l26,-62 l26,62 h-8 v70 h34 v-30 h-6 l18,-44 l18,44 h-6 v88 l34,16 L168,230 L240,420 z" />
  <g fill="${WINDOW}"><rect x="25" y="-2" width="7" height="13" rx="3" /><rect x="94" y="22" width="5" height="10" rx="2" />
    <rect x="-22" y="66" width="6" height="11" rx="3" /><rect x="40" y="66" width="6" height="11" rx="3" /></g>
</g>`;

const drawFigure = (x: number, side: number) =>
  `<path transform="translate(${x} 1012) scale(${side} 1)" fill="#150d33"
    d="M-19,30 q-5,-36 9,-46 q-6,-5 -4,-14 q3,-11 13,-10 q11,2 9,13 q-1,7 -5,10 q11,9 11,24 l16,10 q5,9 -5,13 z" />`;

/** A party at the right, around its fire. */
const CAMP = `<g>
  <ellipse cx="1395" cy="1030" rx="330" ry="190" fill="url(#fire)" />
  <path d="M1395,968 q26,30 17,54 q-5,17 -18,18 q-16,-2 -19,-18 q-2,-14 8,-24 q1,10 6,13 q-3,-24 6,-43 z" fill="#ffb35c" />
  <path d="M1396,1002 q11,14 7,26 q-3,9 -9,9 q-8,-1 -9,-10 q1,-10 11,-25 z" fill="#fff0c4" />
  <path d="M1362,1046 l66,-14 M1362,1032 l66,14" stroke="#150d33" stroke-width="9" stroke-linecap="round" />
  ${drawFigure(1300, 1)}${drawFigure(1340, 1)}${drawFigure(1462, -1)}${drawFigure(1506, -1)}
</g>`;

const LANDSCAPE = `<svg width="${WIDTH}" height="${HEIGHT}" style="display:block">
  <defs>
    <linearGradient id="sky" x2="0" y2="1">
      <stop offset="0" stop-color="#140f3d" /><stop offset=".3" stop-color="#2d2473" />
      <stop offset=".52" stop-color="#5b46b0" /><stop offset=".66" stop-color="#a66bb0" />
      <stop offset=".76" stop-color="#ee9a8c" />
    </linearGradient>
    <radialGradient id="fire"><stop offset="0" stop-color="#ff9d4d" stop-opacity=".62" />
      <stop offset=".4" stop-color="#ff7c59" stop-opacity=".2" /><stop offset="1" stop-color="#ff6f59" stop-opacity="0" />
    </radialGradient>
  </defs>
  <rect width="${WIDTH}" height="${HEIGHT}" fill="url(#sky)" />
  ${drawStars()}
  ${drawRange('#8458a8', 790, 730, 300, 8)}
  ${drawRange('#5a3f96', 830, 800, 240, 8)}
  ${drawRange('#3b2b7c', 840, 905, 190, 8)}
  ${CASTLE}
  ${drawRange('#271c5e', 870, 965, 90, 7)}
  <g fill="#1d1550">${drawForest(-10, 1180, 985, 46)}</g>
  ${drawRange('#1a1247', 985, 1035, 36, 6)}
  ${CAMP}
  <g fill="#120b33">${drawForest(-20, 330, 1130, 9)}${drawForest(1545, 1640, 1120, 3)}</g>
  ${drawRange('#120b33', 1090, 1080, 30, 6)}
</svg>`;

const toAddress = (type: string, file: string) =>
  `data:${type};base64,${readFileSync(file).toString('base64')}`;

const LOGO = `<style>
    @font-face { font-family: Nunito; src: url(${toAddress('font/ttf', 'node_modules/@expo-google-fonts/nunito-sans/800ExtraBold/NunitoSans_800ExtraBold.ttf')}) }
    div { display: flex; width: 750px; height: 300px; align-items: center; justify-content: center; gap: 30px;
      font: 210px Nunito; letter-spacing: -6px; color: #fff }
  </style>
  <div><img src="${toAddress('image/png', 'common/assets/icons/splash.png')}" height="236" />Zund</div>`;

/** Takes its colour from the button it stands on. */
const APPLE = `<svg width="60" height="60" viewBox="2 .5 20 21" style="display: block">
  <path d="M12,7.2 c1.3,-.8 2.5,-1.2 3.9,-1.1 c1.6,.1 2.8,.8 3.7,2 c-1.6,1 -2.4,2.3 -2.3,4 c.1,1.9 1.1,3.2 2.8,3.9
    c-.9,2.7 -2.6,5 -4.4,5 c-1.2,0 -2.1,-.7 -3.6,-.7 s-2.4,.7 -3.6,.7 c-2.4,0 -5,-4.3 -5,-8.3 c0,-4 2.4,-6.6 5.1,-6.6
    c1.2,0 2.3,.5 3.4,1.1 z M12.1,5.6 c-.1,-2.4 1.5,-4.2 3.8,-4.5 c.2,2.4 -1.5,4.4 -3.8,4.5 z" />
</svg>`;

await savePictures(FOLDER, [
  { file: 'background.jpg', width: WIDTH, height: HEIGHT, content: LANDSCAPE },
  { file: 'logo.png', width: 750, height: 300, content: LOGO },
  { file: 'apple.png', width: 60, content: APPLE },
]);
