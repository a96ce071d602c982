/*
 * Draws the text of a question, with a mark if it is required, above the field that
 * `ANSWER_FIELDS` names for its type. Value and handler pass through untouched.
 */
import { memo } from 'react';
import { Text } from '../../kit/Text';
import { View } from '../../kit/View';
import { ANSWER_FIELDS, type AnswerProps } from './answers';
import type { QuestionType } from './questions';

export interface SurveyQuestionProps extends AnswerProps {
  /** Names the answer; `field` does the same. */
  id?: string;
  field?: string;
  type?: QuestionType;
  question?: string;
  required?: boolean;
}

/**
 * `id` and `field` are taken out so that they don't reach the input; Survey has already used them
 * to find the answer.
 */
export const SurveyQuestion = memo(function SurveyQuestion({
  id: _id,
  field: _field,
  type = 'TEXT',
  question,
  required,
  ...rest
}: SurveyQuestionProps) {
  const AnswerField = ANSWER_FIELDS[type];
  return (
    <View role="group" accessibilityLabel={question}>
      <Text mb={15}>
        {question}
        {required && (
          <Text category="c1" appearance="hint" status="danger">
            {' (obrigatório)'}
          </Text>
        )}
      </Text>
      <AnswerField {...rest} accessibilityLabel={question} />
    </View>
  );
});
SurveyQuestion.displayName = 'SurveyQuestion';
