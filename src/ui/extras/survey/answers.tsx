/*
 * Maps each type of question to a control and brings their different handlers down to one
 * `onChange(answer)`. The controls hold no answer themselves but show the `value` they are given;
 * only the number field also keeps the text as typed. Lists and ratings share their buttons and
 * differ in layout, while the number and long text fields build on the plain text field.
 */
import { type ComponentType, useState } from 'react';
import { StyleSheet } from 'react-native';
import { useTranslation } from '../../../i18n';
import { RadioGroup } from '../../form/choices/RadioGroup';
import { Input, type InputProps } from '../../form/inputs/Input';
import { Button } from '../../kit/Button';
import { View } from '../../kit/View';
import { Datepicker } from '../dates/Datepicker';
import type { DateValue } from '../dates/dateValues';
import { getOptions, type Options, type QuestionType } from './questions';

export interface AnswerProps extends Omit<InputProps, 'id' | 'value' | 'onChange' | 'onChangeText'> {
  value?: unknown;
  onChange?: (answer: unknown) => void;
  /** Of a list and a rating. */
  options?: Options;
  /** Of a question of yes or no. */
  textTrue?: string;
  textFalse?: string;
}

/**
 * `?? null` turns only a missing answer into "nothing chosen"; `false` stays and selects the
 * second option.
 */
function YesOrNo({ value, onChange, textTrue, textFalse }: AnswerProps) {
  const { t } = useTranslation();
  return (
    <RadioGroup
      value={(value as boolean | undefined) ?? null}
      onChange={onChange}
      options={[
        { value: true, label: textTrue ?? t('shared:common.yes') },
        { value: false, label: textFalse ?? t('shared:common.no') },
      ]}
    />
  );
}

const DateAnswer = ({ value, onChange, accessibilityLabel }: AnswerProps) => (
  <Datepicker accessibilityLabel={accessibilityLabel} date={value as DateValue} onSelect={onChange} />
);

/** Pressing the chosen option again takes the answer back. */
const drawOptions = ({ value, onChange, options }: AnswerProps) =>
  getOptions(options).map(option => {
    // Compared strictly: options given as "1;2" have the values '1' and '2', so an answer of the
    // number 1 marks none of them. Labels serve as keys and must differ within a question.
    const isChosen = option.value === value;
    return (
      <Button
        key={option.label}
        status={isChosen ? 'primary' : 'basic'}
        aria-pressed={isChosen}
        onPress={() => onChange?.(isChosen ? null : option.value)}
      >
        {option.label}
      </Button>
    );
  });
const ListAnswer = (props: AnswerProps) => <View style={layout.list}>{drawOptions(props)}</View>;
const RatingAnswer = (props: AnswerProps) => (
  <View row justify="center" style={layout.rating}>
    {drawOptions(props)}
  </View>
);

/**
 * Options and the texts for yes and no are taken out so that they don't reach the input. An answer
 * that is no string shows as an empty field.
 */
const TextAnswer = ({
  value,
  onChange,
  options: _options,
  textTrue: _textTrue,
  textFalse: _textFalse,
  ...rest
}: AnswerProps) => <Input {...rest} value={typeof value === 'string' ? value : ''} onChangeText={onChange} />;

/**
 * The text is kept apart from the number, since "12a" is passed on as 12 but must stay on screen
 * as typed. An emptied field gives 0 and "many" gives NaN, and both count as answers; only a field
 * never touched counts as empty.
 */
function NumberAnswer({ value, onChange, ...rest }: AnswerProps) {
  // Read once, at the first drawing: a `value` that changes later does not alter the text.
  const [text, setText] = useState(typeof value === 'number' ? String(value) : '');
  const type = (typed: unknown) => {
    setText(String(typed));
    onChange?.(typed === '' ? 0 : Number.parseInt(String(typed), 10));
  };
  return <TextAnswer {...rest} keyboardType="numeric" value={text} onChange={type} />;
}

const LongTextAnswer = (props: AnswerProps) => (
  <TextAnswer {...props} multiline textStyle={layout.longText} />
);

/** What a question of each type is answered with. */
export const ANSWER_FIELDS: Record<QuestionType, ComponentType<AnswerProps>> = {
  BOOLEAN: YesOrNo,
  DATE: DateAnswer,
  LIST: ListAnswer,
  NUMBER_RATING: RatingAnswer,
  NUMBER: NumberAnswer,
  TEXT: TextAnswer,
  TEXT_AREA: LongTextAnswer,
  SLIDER: TextAnswer,
};

const layout = StyleSheet.create({
  list: { gap: 10 },
  rating: { flexWrap: 'wrap', gap: 10 },
  longText: { height: 64 },
});
