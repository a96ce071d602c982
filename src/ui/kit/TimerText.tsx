import { useEffect, useRef, useState } from 'react';
import { getSyncTimestamp } from '../../core/clock';
import { startCountdown } from '../../core/countdown';
import { isWeb } from '../../core/env';
import { useTranslation } from '../../i18n';
import dates from '../../i18n/dates';
import { humanizeDuration } from '../../i18n/durations';
import { type KitTextProps, Text } from './Text';
import { Tooltip } from './Tooltip';

interface TimerTextProps extends KitTextProps {
  /** The end; anything that the date library reads. */
  date: Date | number | string;
  onTimerEnded?: () => void;
}

/** The time left in words, "45 seconds", for a slot of a sentence. In a browser a press shows the end itself. */
export function TimerText({ date, onTimerEnded, style, ...rest }: TimerTextProps) {
  useTranslation(); // the words follow the language
  const end = dates(date).valueOf();
  const [timeLeft, setTimeLeft] = useState(() => Math.max(0, end - getSyncTimestamp().getTime()));
  const [isEndShown, setEndShown] = useState(false);
  const latestOnEnded = useRef(onTimerEnded);
  latestOnEnded.current = onTimerEnded;

  useEffect(
    () => startCountdown(new Date(end), { onTick: setTimeLeft, onEnded: () => latestOnEnded.current?.() }),
    [end],
  );

  const text = (
    <Text
      {...rest}
      onPress={isWeb ? () => setEndShown(!isEndShown) : undefined}
      style={[{ textDecorationLine: 'underline' }, style]}
    >
      {humanizeDuration(timeLeft, { largest: 1, round: true })}
    </Text>
  );
  if (!isWeb) return text;
  return (
    <Tooltip visible={isEndShown} onBackdropPress={() => setEndShown(false)} anchor={() => text}>
      {dates(end).format('L LTS')}
    </Tooltip>
  );
}
TimerText.displayName = 'TimerText';
