import type { Wheel } from './contracts';

export const wheel: Wheel = {
  listen: (view, report) => {
    const element = view as HTMLElement;
    const turn = (event: WheelEvent) => {
      // Else the page itself scrolls or grows. The component library listens in a way that can't keep it from that.
      event.preventDefault();
      report(event.deltaY);
    };
    element.addEventListener('wheel', turn, { passive: false });
    return () => element.removeEventListener('wheel', turn);
  },
};
