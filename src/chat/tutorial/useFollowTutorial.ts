import { useEffect, useRef } from 'react';
import { useTutorialStep } from './useTutorialStep';

/** Each answer brings the story on, and its reader to the newest end: who pressed a button has often read further up. */
export const useFollowTutorial = (campaignId: string, goToPresent: () => void) => {
  const step = useTutorialStep(campaignId);
  const last = useRef(step);
  useEffect(() => {
    if (last.current && step && last.current !== step) goToPresent();
    last.current = step;
  }, [step, goToPresent]);
};
