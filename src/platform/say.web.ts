import type { Say } from './contracts';

/** Later nobody must meet it who walks through the page. */
const KEPT_MS = 5000;

const createRegion = () => {
  const region = document.createElement('div');
  region.setAttribute('aria-live', 'polite');
  region.style.cssText = 'position: fixed; width: 1px; height: 1px; overflow: hidden';
  document.body.append(region);
  return region;
};

/** There from the start: a screen reader tells only of what comes into a region that it knows. */
const region = typeof document === 'undefined' ? undefined : createRegion();

export const say: Say = text => {
  const line = document.createElement('p');
  line.textContent = text;
  region?.append(line);
  setTimeout(() => line.remove(), KEPT_MS);
};
