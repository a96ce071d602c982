import type { TestProject } from 'vitest/node';
import { findChromium } from '../scripts/machine.mjs';
import { buildWeb } from '../scripts/web';

/** Runs once before all journeys, which share one build of the web app. */
export const setup = async ({ provide }: TestProject) => {
  findChromium();
  provide('pageFolder', await buildWeb('dev'));
};
