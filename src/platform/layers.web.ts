import type { Layers } from './contracts';

/** All that belongs to a layer, such as its header: the part of the page up to where the other layer's begins. */
const getBranch = (node: HTMLElement, other: HTMLElement): HTMLElement =>
  !node.parentElement || node.parentElement.contains(other) ? node : getBranch(node.parentElement, other);

export const layers: Layers<HTMLElement> = {
  keepFocus: () => {
    const before = document.activeElement;
    return () => {
      if (before instanceof HTMLElement && before.isConnected) before.focus({ preventScroll: true });
    };
  },
  enter: layer => {
    if (layer.contains(document.activeElement)) return;
    layer.tabIndex = -1;
    layer.focus({ preventScroll: true });
  },
  shut: (below, front) => {
    const branches = below.map(layer => getBranch(layer, front));
    const setInert = (isInert: boolean) => {
      for (const branch of branches) branch.inert = isInert;
    };
    setInert(true);
    return () => setInert(false);
  },
  leave: (layer, goBack) => {
    const branch = getBranch(layer, document.body);
    const hadFocus = branch.contains(document.activeElement);
    branch.inert = true;
    if (hadFocus) goBack();
    return () => {
      branch.inert = false;
    };
  },
  show: beside => {
    for (const layer of beside) layer.closest('[aria-hidden=true]')?.removeAttribute('aria-hidden');
  },
};
