/*
 * Shows the questions below each other with one button at the end, which stays off while a
 * required answer is missing. The answers are held by the parent, so each change comes back
 * through the props and decides anew about the button.
 */
import { StyleSheet } from 'react-native';
import { useTranslation } from '../../../i18n';
import { Button } from '../../kit/Button';
import { ScrollView } from '../../kit/ScrollView';
import { Text } from '../../kit/Text';
import { isRequiredAndEmpty } from './questions';
import type { FlowProps } from './Survey';

/** All questions on one page. */
export function SurveyInline({ name, questions, answers, onSubmit }: FlowProps & { name?: string }) {
  const { t } = useTranslation();
  // With nothing required, the button is on from the start.
  const isReady = !questions.some(({ props }) => isRequiredAndEmpty(props, answers));
  return (
    <ScrollView flex keyboardAware contentContainerStyle={layout.page}>
      {!!name && (
        <Text category="h6" status="basic">
          {name}
        </Text>
      )}
      {questions}
      <Button status={isReady ? 'primary' : 'basic'} disabled={!isReady} onPress={onSubmit}>
        {t('shared:common.send').toUpperCase()}
      </Button>
    </ScrollView>
  );
}

const layout = StyleSheet.create({ page: { padding: 20, paddingBottom: 150, gap: 30 } });
