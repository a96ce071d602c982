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
  moveSideways: view => {
    const element = view as HTMLElement;
    const turn = (event: WheelEvent) => {
      // Touch pads go sideways by themselves.
      if (event.ctrlKey || Math.abs(event.deltaX) > Math.abs(event.deltaY)) return;
      event.preventDefault();
      element.scrollLeft += event.deltaY;
    };
    element.addEventListener('wheel', turn, { passive: false });
    return () => element.removeEventListener('wheel', turn);
  },
};
