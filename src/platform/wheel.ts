import type { Wheel } from './contracts';

export const wheel: Wheel = { listen: () => () => undefined, moveSideways: () => () => undefined };
