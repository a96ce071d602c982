import type { StoreReview } from './contracts';

export const storeReview: StoreReview = {
  isAvailable: () => false,
  ask: async () => undefined,
};
