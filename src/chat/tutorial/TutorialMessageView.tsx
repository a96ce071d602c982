import { StyleSheet } from 'react-native';
import { CHAT_WIDTH } from '../../core/layout';
import { useTranslation } from '../../i18n';
import type { Step, StepAction } from '../../messaging/tutorial/steps';
import { Button, HtmlRender, Icon, useTheme, View } from '../../ui/kit';

interface Props {
  step: Step;
  /** Until then dots stand in the instruction's place. */
  isTime: boolean;
  /** The button whose call is on its way. */
  running?: StepAction;
  onAction: (action: StepAction) => void;
}

const LABELS: Record<StepAction, string> = {
  NEXT: 'shared:tutorial.actions.next',
  FINISH: 'shared:tutorial.actions.finish',
};

export function TutorialMessageView({ step, isTime, running, onAction }: Props) {
  const { t } = useTranslation();
  const theme = useTheme();
  return (
    <View style={[layout.bar, { backgroundColor: `${theme.colorInfo700}F5` }]}>
      <View row align="center" style={layout.column}>
        <Icon name="question-mark-circle-outline" size={24} fill={theme.colorBasic100} />
        <View flex aria-live="polite">
          <HtmlRender color={theme.colorBasic100}>
            {isTime ? t(step.instruction ?? '', step.instructionParams) : '...'}
          </HtmlRender>
        </View>
        {isTime &&
          step.actions?.map(action => (
            <Button
              key={action}
              size="tiny"
              status="control"
              disabled={!!running}
              loading={running === action}
              onPress={() => onAction(action)}
              style={layout.button}
            >
              {t(LABELS[action])}
            </Button>
          ))}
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
  button: { minHeight: 32 },
});
