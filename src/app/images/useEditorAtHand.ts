import { useEffect } from 'react';
import { persist } from '../../core/persist';
import { SECOND } from '../../core/time';

/** A picture can be sent without a network, so its editor must be on the device by then. */
export const useEditorAtHand = () =>
  useEffect(() => {
    const load = () => void persist(() => import('./ImageEditor'));
    const timer = setTimeout(load, 3 * SECOND);
    return () => clearTimeout(timer);
  }, []);
