import { hasAction, requestReview } from 'expo-store-review';
import type { StoreReview } from './contracts';

let available = false;
hasAction().then(
  answer => {
    available = answer;
  },
  () => undefined,
);

export const storeReview: StoreReview = {
  isAvailable: () => available,
  ask: requestReview,
};
