import { mkdirSync } from 'node:fs';
import { chromium } from 'playwright-core';
import { findChromium } from './machine.mjs';

export type Point = [x: number, y: number];

/** On a circle around the middle of a drawing; angles run against the clock. */
export const getCorner = (degrees: number, radius: number): Point => {
  const angle = (degrees * Math.PI) / 180;
  return [radius * Math.cos(angle), -radius * Math.sin(angle)];
};

interface Picture {
  file: string;
  width: number;
  height?: number;
  /** HTML. Where it draws nothing a PNG stays clear. */
  content: string;
}

/** Lets a browser draw the app's pictures, so that each can be changed as text. */
export const savePictures = async (folder: string, pictures: Picture[]) => {
  mkdirSync(folder, { recursive: true });
  const browser = await chromium.launch({ executablePath: findChromium() });
  const page = await browser.newPage();
  for (const { file, width, height = width, content } of pictures) {
    await page.setViewportSize({ width, height });
    await page.setContent(`<style>body { margin: 0 }</style>${content}`);
    await page.evaluate('document.fonts.ready');
    const format = file.endsWith('.jpg') ? { quality: 78 } : { omitBackground: true };
    await page.screenshot({ path: `${folder}/${file}`, ...format });
  }
  await browser.close();
};
