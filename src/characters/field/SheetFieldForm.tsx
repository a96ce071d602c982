/*
 * Edits one sheet value, typed in or computed from a formula, with a modifier beside it where the
 * field has one. It holds no copy of the entry: `change` merges each edit into the `value` it was
 * given and reports the whole. Formulas are written on another screen: `write` asks for one and
 * opens that screen, and `take` evaluates the answer and stores formula and result together. As
 * the answer may come many renders later, `useLatest` has it merged into the entry of that time.
 */
import { useCallback, useState } from 'react';
import { StyleSheet, type TextInputProps } from 'react-native';
import { CHARACTER_SHEET_FIELD_TYPES, FIELD_LIMITS } from '../../core/constants';
import { isWeb } from '../../core/env';
import { FONTS } from '../../core/layout';
import { useNavigation } from '../../core/navigation';
import type { SheetTemplateItem } from '../../core/records';
import type { FormulaContext, FormulaName, SharedFormula } from '../../core/sharedValues';
import { useTranslation } from '../../i18n';
import { calculateFormulaValue } from '../../messaging/sheets/recalculation';
import { DICE_SIMPLE_REGEX } from '../../messaging/text/markers';
import type { FieldProps } from '../../ui/form';
import { useLatest } from '../../ui/form/fieldHooks';
import { readPath } from '../../ui/form/paths';
import { Form, SuggestionInput, useIsLargeScreen } from '../../ui/kit';
import { isWritingWord } from '../../ui/kit/keys';
import { canHover } from '../../ui/kit/pointer';
import { formulaQuestion } from '../formula/context';
import type { EntryValues } from './entryValues';
import { Description, ExpressionSwitch, ResultField, Rule } from './parts';

const { TEXT_AREA, NUMBER } = CHARACTER_SHEET_FIELD_TYPES;
/**
 * The value input grows with its text up to this many lines.
 */
const MAX_LINES = 15;

/** A short text grows with its words, but has no lines of its own: Enter is done with it. */
const endWithEnter = (
  onEnd?: () => void,
): Pick<TextInputProps, 'blurOnSubmit' | 'onKeyPress' | 'onSubmitEditing'> =>
  isWeb
    ? {
        onKeyPress: event => {
          const key = event.nativeEvent as unknown as KeyboardEvent;
          // Enter with Shift keeps its usual effect, and so does one that belongs to a word still
          // being written, which must not end the input halfway.
          if (key.key !== 'Enter' || key.shiftKey || isWritingWord(key)) return;
          // The input is multiline, so without this Enter would also put a line break into the
          // text.
          event.preventDefault();
          onEnd?.();
        },
      }
    : { blurOnSubmit: true, onSubmitEditing: onEnd };

interface SheetFieldFormProps extends FieldProps<EntryValues> {
  /**
   * All parts are optional, since the form may be drawn before its item is known. Without an `id`,
   * formulas are evaluated on the sheet without this entry put in.
   */
  item: Partial<Pick<SheetTemplateItem, 'id' | 'label' | 'type' | 'haveModifier' | 'description'>>;
  campaignId: string;
  /** Asked only when a formula is evaluated, so that typing elsewhere draws nothing here. */
  getContext: () => FormulaContext;
  /** A value that was edited no longer follows the template. */
  hasDefault?: boolean;
  hideDescription?: boolean;
  /** Takes the focus at once, so that a new value can be typed. */
  autoFocus?: boolean;
  onSubmitEditing?: () => void;
}

/** One value of a sheet, typed or from formulas, as a field of the form around it. */
export function SheetFieldForm({
  value: entry = {},
  onChange,
  item,
  campaignId,
  getContext,
  hasDefault,
  hideDescription,
  autoFocus,
  submit,
  onSubmitEditing,
  error,
  disabled,
}: SheetFieldFormProps) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const isLarge = useIsLargeScreen();
  // A text area has no switch to a formula, has a limit of its own, and keeps Enter for new lines.
  const isArea = item.type === TEXT_AREA;
  // A number is written large on a single line and is selected on focus, so that typing replaces
  // it.
  const isNumber = item.type === NUMBER;
  // Later it comes by a choice beside it, which keeps the focus.
  const [beginsWithFormula] = useState(!!entry.hasExpression);

  // The flag is spread last, so that it wins over the one in `entry`: with a default, { value: 12,
  // default: true } changed to 13 becomes { value: 13, default: false }. Without a default the
  // flag is left as it is.
  const change = (changes: EntryValues) =>
    onChange?.({ ...entry, ...changes, ...(hasDefault && { default: false }) });
  const latest = useLatest(change);
  // Changes only the flag. Formula and value stay in the entry, so switching there and back loses
  // neither.
  const switchExpression = useCallback(
    (hasExpression: boolean) => latest.current({ hasExpression }),
    [latest],
  );

  // Runs up to twice for one question: with the present formula before the screen opens, and with
  // the written one afterwards.
  const take = useLatest(({ fieldName, value: formula }: SharedFormula) => {
    // Who only looks at an empty formula keeps what was typed.
    if (!formula && !entry[fieldName]) {
      change({ isOpened: true });
      return;
    }
    const { sheetTemplate, character } = getContext();
    // Puts the given entry in place of the stored one, so that a modifier formula that reads its
    // own field finds the new value and not the saved one.
    const evaluate = (result: 'value' | 'modifier', current: EntryValues) =>
      calculateFormulaValue(
        result === 'value' ? current.formula : current.modFormula,
        sheetTemplate?.sheetTemplate,
        character?.sheet && item.id ? { ...character.sheet, [item.id]: current } : character?.sheet,
        character?.inventory,
        item.id,
        result,
      );
    // The value beside it is left alone, so that dice in its formula do not fall again because the
    // modifier was looked at.
    if (fieldName === 'modFormula') {
      const modifier = evaluate('modifier', { ...entry, modFormula: formula });
      change({ modFormula: formula, modifier, isOpened: true });
      return;
    }
    // The value comes first, as the modifier is worked out from `next`. If the value goes from 14
    // to 16, a modifier formula that reads this field is evaluated with 16.
    const next = { ...entry, formula, value: evaluate('value', { ...entry, formula }) };
    // Most modifiers come from the value beside them. Dice fall once.
    const hasDice = (next.modFormula ?? '').search(DICE_SIMPLE_REGEX) >= 0;
    // With no modifier formula, or one that has dice, the modifier stays what it was.
    const modifier = next.modFormula && !hasDice ? evaluate('modifier', next) : entry.modifier;
    // All three go into one change. Separate ones would each start from the same `entry`, and the
    // last would undo those before it.
    change({ formula, value: next.value, modifier, isOpened: true });
  });

  const write = async (fieldName: FormulaName) => {
    const context = getContext();
    // Carries the template and the character along with the formula, for the screen that edits it.
    // A formula not yet written is passed as an empty text.
    const shared: SharedFormula = { ...context, fieldName, value: entry[fieldName] ?? '' };
    // Who only looks at a formula has its result computed afresh.
    take.current(shared);
    // Waits for the answer of the screen that the second argument opens. Without one, the entry
    // keeps the result computed just before.
    const written = await formulaQuestion.ask(shared, () => {
      const params = { campaignId, characterId: context.character?.key, fieldId: item.id ?? '' };
      // A large screen navigates to a stack made for the formula, a small one pushes it onto the
      // screens already open.
      if (isLarge) navigation.navigate('FORMULA_FIELD_STACK', { screen: 'FORMULA_FIELD', params });
      else navigation.push('FORMULA_FIELD', params);
    });
    if (written) take.current(written);
  };
  // Makes the handler for either formula. The promise is dropped on purpose, as the input that
  // calls it does not wait.
  const open = (fieldName: FormulaName) => () => void write(fieldName);
  // The error is shaped like the entry, so each formula input reads its own part by name.
  const getError = (name: string) => readPath(error, name) as FieldProps<unknown>['error'];
  /** The header, which says whose value it is, is not read with it. */
  const getName = (name: string) => [item.label, name].filter(Boolean).join(': ');

  // With a formula, value and modifier are only shown as results, and each formula input opens the
  // other screen. Its focus needs an entry that began with a formula, so that turning the switch
  // leaves the focus where it is.
  return (
    <>
      {!isArea && (
        <ExpressionSwitch value={!!entry.hasExpression} onChange={switchExpression} disabled={disabled} />
      )}
      {entry.hasExpression ? (
        <>
          <SuggestionInput
            label={t('client:sheetTemplate.edit.expressionFormula')}
            accessibilityLabel={getName(t('client:sheetTemplate.edit.expressionFormula'))}
            value={entry.formula}
            onEdit={open('formula')}
            autoFocus={autoFocus && beginsWithFormula && canHover()}
            submit={submit}
            onSubmitEditing={onSubmitEditing}
            error={getError('formula')}
            disabled={disabled}
          />
          <ResultField value={entry.value} />
          <Rule />
          {item.haveModifier && (
            <>
              <SuggestionInput
                label={t('client:sheetTemplate.edit.modifierExpressionFormula')}
                accessibilityLabel={getName(t('client:sheetTemplate.edit.modifierExpressionFormula'))}
                value={entry.modFormula}
                onEdit={open('modFormula')}
                submit={submit}
                onSubmitEditing={onSubmitEditing}
                error={getError('modFormula')}
                disabled={disabled}
              />
              <ResultField value={entry.modifier} />
            </>
          )}
        </>
      ) : (
        <>
          <Form.Input
            // Numbers and texts are read in different ways.
            key={item.type}
            label={t('client:sheetTemplate.edit.value')}
            accessibilityLabel={getName(t('client:sheetTemplate.edit.value'))}
            value={entry.value}
            onChangeText={typed => change({ value: typed as EntryValues['value'] })}
            number={isNumber}
            multiline={!isNumber}
            dynamicHeight
            maxNumberOfLines={MAX_LINES}
            maxLength={isArea ? FIELD_LIMITS.SHEET_AREA : FIELD_LIMITS.SHEET_VALUE}
            hideRemainingChars={!isArea}
            inputStyle={isNumber && layout.tall}
            textStyle={isNumber && layout.large}
            autoFocus={autoFocus}
            {...(!isArea && endWithEnter(onSubmitEditing))}
            selectTextOnFocus={isNumber}
            disabled={disabled}
          />
          {item.haveModifier && (
            <Form.Input
              label={t('client:sheetTemplate.edit.modifier')}
              accessibilityLabel={getName(t('client:sheetTemplate.edit.modifier'))}
              value={entry.modifier}
              onChangeText={typed => change({ modifier: typed as EntryValues['modifier'] })}
              maxLength={FIELD_LIMITS.SHEET_BADGE}
              hideRemainingChars
              onSubmitEditing={onSubmitEditing}
              disabled={disabled}
            />
          )}
        </>
      )}
      {!!item.description && !hideDescription && <Description text={item.description} />}
    </>
  );
}

/**
 * For numbers only: texts keep the input's usual size.
 */
const layout = StyleSheet.create({
  tall: { minHeight: 60 },
  large: { fontSize: 32, fontFamily: FONTS.BOLD },
});
