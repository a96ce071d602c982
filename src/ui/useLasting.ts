import { useEffect, useState } from 'react';

/** True once something has gone on for so many milliseconds, until it ends: what passes sooner need not show. */
export const useLasting = (isOn: boolean, patience: number) => {
  const [hasLasted, setLasted] = useState(false);
  useEffect(() => {
    if (!isOn) return undefined;
    const timer = setTimeout(() => setLasted(true), patience);
    return () => {
      clearTimeout(timer);
      setLasted(false);
    };
  }, [isOn, patience]);
  return isOn && hasLasted;
};
