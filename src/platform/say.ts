import { AccessibilityInfo } from 'react-native';
import type { Say } from './contracts';

export const say: Say = text => AccessibilityInfo.announceForAccessibility(text);
