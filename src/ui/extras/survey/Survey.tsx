/*
 * Holds the answers of a survey in one record by question id and wires each child to its entry
 * there. A changed answer makes a new record, which goes back to the questions as `value` and to
 * the chosen flow, on one page or on several. The flow decides when sending is allowed and calls
 * `onSubmit` without arguments; the record is added here.
 */
import {
  Children,
  cloneElement,
  isValidElement,
  memo,
  type ReactElement,
  type ReactNode,
  useState,
} from 'react';
import { isIOS } from '../../../core/env';
import { KeyboardAvoidingView } from '../../kit/KeyboardAvoidingView';
import { type KitViewProps, View } from '../../kit/View';
import { type Answers, getQuestionId, QUESTION_TYPES } from './questions';
import { SurveyInline } from './SurveyInline';
import { SurveyPages } from './SurveyPages';
import { SurveyQuestion, type SurveyQuestionProps } from './SurveyQuestion';

type QuestionElement = ReactElement<SurveyQuestionProps>;

export interface FlowProps {
  questions: QuestionElement[];
  answers: Answers;
  onSubmit: () => void;
}

interface SurveyProps extends Omit<KitViewProps, 'children' | 'id'> {
  /** `Survey.Question` elements. */
  children?: ReactNode;
  /** All questions on one page, below the name; else each has a page of its own. */
  inline?: boolean;
  name?: string;
  onSubmit?: (answers: Answers) => void;
}

/**
 * Lets through elements of whatever type, and drops texts and numbers between them.
 */
const isQuestion = (child: ReactNode): child is QuestionElement => isValidElement(child);

const KitSurvey = memo(function Survey({ children, inline, name, onSubmit, ...rest }: SurveyProps) {
  const [answers, setAnswers] = useState<Answers>({});
  // `toArray` also gives each child a key, which SurveyPages uses for its pages.
  const questions = Children.toArray(children)
    .filter(isQuestion)
    .map(question => {
      const id = getQuestionId(question.props);
      // Builds on the last state, not on the `answers` of this drawing, so two changes in a row
      // both stay.
      const onChange = (answer: unknown) => setAnswers(last => ({ ...last, [id]: answer }));
      return cloneElement(question, { id, value: answers[id], onChange });
    });
  const flow = { questions, answers, onSubmit: () => onSubmit?.(answers) };
  return (
    <KeyboardAvoidingView flex enabled={isIOS} behavior="padding">
      <View flex {...rest}>
        {inline ? <SurveyInline {...flow} name={name} /> : <SurveyPages {...flow} />}
      </View>
    </KeyboardAvoidingView>
  );
});

/** Asks one question after the other and hands over all answers at the end. */
export const Survey = Object.assign(KitSurvey, {
  displayName: 'Survey',
  Question: SurveyQuestion,
  Item: SurveyQuestion,
  QUESTION_TYPES,
});
