// For browsers. A long list draws its further rows as one comes near them.

/** About a second: they come one drawing after the other, and some over the network. */
const FRAMES = 60;

/** Leads the focus to what `find` gives, and on as further rows come, unless somebody has gone elsewhere. */
export const enterEdge = (find: () => HTMLElement | undefined, enter: (edge: HTMLElement) => void) => {
  const go = (frames: number) => {
    const edge = find();
    const isReached = !edge || edge === document.activeElement;
    if (!isReached) enter(edge);
    const reached = document.activeElement;
    const left = isReached ? frames - 1 : FRAMES;
    if (left) requestAnimationFrame(() => document.activeElement === reached && go(left));
  };
  go(FRAMES);
};
