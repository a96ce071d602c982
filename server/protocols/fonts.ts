import { readFile } from 'node:fs/promises';
import { createRequire } from 'node:module';
import type { Handler } from './http';

const { resolve } = createRequire(import.meta.url);
const PACKAGE = '@expo-google-fonts/nunito-sans';

/** The app's own letters for the server's pages, by weight. */
const FACES = { 400: '400Regular', 600: '600SemiBold', 700: '700Bold' };

const getPath = (weight: string) => `/fonts/${weight}.ttf`;

export const FONT_STYLE = Object.keys(FACES)
  .map(
    weight =>
      `@font-face { font-family: 'Nunito Sans'; font-weight: ${weight}; font-display: swap; src: url(${getPath(weight)}); }`,
  )
  .join('\n  ');

/** Their paths, and where the files are. */
export const FONT_FILES = Object.fromEntries(
  Object.entries(FACES).map(([weight, face]) => [
    getPath(weight),
    resolve(`${PACKAGE}/${face}/NunitoSans_${face}.ttf`),
  ]),
);

export const fontPages: Record<string, Handler> = Object.fromEntries(
  Object.entries(FONT_FILES).map(([path, file]): [string, Handler] => [
    path,
    async (_request, response) => {
      const font = await readFile(file);
      response.writeHead(200, { 'Content-Type': 'font/ttf', 'Cache-Control': 'public, max-age=604800' });
      response.end(font);
    },
  ]),
);
