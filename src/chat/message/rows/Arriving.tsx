import { type ReactNode, useState } from 'react';
import { View } from 'react-native';
import { getSyncTimestamp } from '../../../core/clock';
import { SECOND } from '../../../core/time';
import type { LocalMessage } from '../../../data/app/records';
import { AnimatedView } from '../../../ui/kit';

const RISE = { 0: { opacity: 0, translateY: 8 }, 1: { opacity: 1, translateY: 0 } };

/** Lets a message rise into its place when it comes; those of the history are just there. */
export function Arriving({ message, children }: { message: LocalMessage; children: ReactNode }) {
  const [isNew] = useState(
    () => !!message.sTime && getSyncTimestamp().getTime() - message.sTime.getTime() < 2 * SECOND,
  );
  if (!isNew) return <View>{children}</View>;
  return (
    <AnimatedView animation={RISE} duration={180}>
      {children}
    </AnimatedView>
  );
}
