import type { Pulse } from './contracts';

export const pulse: Pulse = () => undefined;
