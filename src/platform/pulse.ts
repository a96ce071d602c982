import { ImpactFeedbackStyle, impactAsync } from 'expo-haptics';
import type { Pulse } from './contracts';

/** A phone that cannot vibrate says so by failing, which is no one's concern. */
export const pulse: Pulse = () => void impactAsync(ImpactFeedbackStyle.Medium).catch(() => undefined);
