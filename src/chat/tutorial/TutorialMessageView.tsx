import { useEffect, useState } from 'react';
import { StyleSheet, useWindowDimensions } from 'react-native';
import { isWeb } from '../../core/env';
import { CHAT_WIDTH } from '../../core/layout';
import { type TextKey, useTranslation } from '../../i18n';
import { stripHtmlAndUnescape } from '../../messaging/text/escaping';
import type { Step, StepAction } from '../../messaging/tutorial/steps';
import { afterPaint } from '../../ui/afterPaint';
import { Button, HtmlRender, Icon, ScrollView, Text, useTheme, View } from '../../ui/kit';
import { useMissedHint } from './useMissedHint';

interface Props {
  step: Step;
  /** Until then dots stand in the instruction's place, which is as large as it will be: the chat must not jump. */
  isTime: boolean;
  /** The button whose call is on its way. */
  running?: StepAction;
  onAction: (action: StepAction) => void;
}

/** Takes its room, and nobody sees, hears or reaches it. */
const TO_COME: object = isWeb ? { visibility: 'hidden' } : { opacity: 0 };

const LABELS: Record<StepAction, TextKey> = {
  NEXT: 'shared:tutorial.actions.next',
  FINISH: 'shared:tutorial.actions.finish',
};

/** What an instruction may speak of, by the names that its buttons have: who hears the app finds them by these alone. */
const useButtonNames = () => {
  const { t } = useTranslation();
  return {
    voice: t('client:chat.charactersTray.choose'),
    dice: t('client:chat.toolbar.dice'),
    insert: t('client:chat.toolbar.roll'),
  };
};

const LINE = 24;

/** In a low window a long hint would push the message box out of it. Half a line tells that more follows. */
const useMaxHeight = () => (Math.floor((useWindowDimensions().height * 0.3) / LINE) + 0.5) * LINE;

export function TutorialMessageView({ step, isTime, running, onAction }: Props) {
  const { t } = useTranslation();
  const theme = useTheme();
  const names = useButtonNames();
  const maxHeight = useMaxHeight();
  const hint = step.instruction ? t(step.instruction, { ...names, ...step.instructionParams }) : '';
  const place = useMissedHint(isTime ? stripHtmlAndUnescape(hint) : undefined);
  // What comes together with the place that is read out is not read by every screen reader.
  const [isFollowed, setFollowed] = useState(false);
  useEffect(() => afterPaint(() => setFollowed(true)), []);
  const isRead = isTime && isFollowed;
  // While others speak the bar holds no more than its place: it would draw the eyes to where there is nothing.
  return (
    <View style={isTime && [layout.bar, { backgroundColor: `${theme.colorInfo700}F5` }]}>
      <View row align="center" style={layout.column}>
        <Icon
          name="question-mark-circle-outline"
          size={24}
          fill={isTime ? theme.colorBasic100 : theme.textHintColor}
        />
        <View ref={place} flex aria-live="polite">
          {/* What only comes in sight is no news to every screen reader: it comes anew. */}
          <View key={`${isRead}`} row align="center" style={!isRead && TO_COME}>
            <ScrollView flex style={{ maxHeight }}>
              <HtmlRender color={theme.colorBasic100}>{hint}</HtmlRender>
            </ScrollView>
            {step.actions?.map(action => (
              <Button
                key={action}
                size="tiny"
                status="control"
                disabled={!isTime || !!running}
                loading={running === action}
                onPress={() => onAction(action)}
                style={layout.button}
              >
                {t(LABELS[action])}
              </Button>
            ))}
          </View>
          {!isTime && (
            <View aria-hidden style={layout.waiting}>
              <Text appearance="hint">...</Text>
            </View>
          )}
        </View>
      </View>
    </View>
  );
}

const layout = StyleSheet.create({
  bar: { zIndex: 1, boxShadow: '0 -2px 8px rgba(0, 0, 0, 0.18)' },
  column: {
    width: '100%',
    maxWidth: CHAT_WIDTH,
    alignSelf: 'center',
    gap: 12,
    paddingHorizontal: 15,
    paddingVertical: 10,
  },
  waiting: { position: 'absolute', top: 0, bottom: 0, justifyContent: 'center' },
  button: { minHeight: 32, marginLeft: 12 },
});
