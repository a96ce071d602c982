import { type ComponentProps, Suspense as ReactSuspense, useEffect, useState } from 'react';
import { Spinner } from '../../ui/kit/Spinner';
import { type KitViewProps, View } from '../../ui/kit/View';

/** What comes sooner shows no spinner. */
const SPINNER_DELAY = 300;

export function Fallback(props: KitViewProps) {
  const [isLate, setLate] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setLate(true), SPINNER_DELAY);
    return () => clearTimeout(timer);
  }, []);
  return (
    <View flex center {...props}>
      {isLate && <Spinner size="large" />}
    </View>
  );
}

/** Stands in for what is still being loaded. */
export const Suspense = ({ children, ...rest }: ComponentProps<typeof Fallback>) => (
  <ReactSuspense fallback={<Fallback {...rest} />}>{children}</ReactSuspense>
);
