/*
 * Draws the result of a formula in large type, or dashes when there is none. With dice in the
 * formula, a count of changed results serves as the view's key, so a new result mounts the view
 * again and replays the animation.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import type { SheetEntry } from '../../core/records';
import { writeNumber } from '../../i18n/numbers';
import { AnimatedView, Text } from '../../ui/kit';

const LANDING = { 0: { scale: 1.2, opacity: 0.4 }, 1: { scale: 1, opacity: 1 } };
const STILL = { 0: {} };
const DURATION = 200;

interface FormulaResultProps {
  result?: SheetEntry['value'];
  /** Each new result then lands as dice do. */
  hasDice: boolean;
}

/** Half a formula is no mistake yet, so its failure is as quiet as an empty one. */
export function FormulaResult({ result, hasDice }: FormulaResultProps) {
  // The first result has 0 falls and stands still; a change from 3 to 5 makes it 1 and lets the 5
  // land.
  const [shown, setShown] = useState({ result, falls: 0 });
  // Setting state while drawing makes React draw again at once, before the children. The
  // comparison is what ends this loop.
  if (shown.result !== result) setShown({ result, falls: shown.falls + 1 });
  const isEmpty = result == null || result === '';
  const isNumber = !isEmpty && Number.isFinite(Number(result));
  return (
    <AnimatedView
      key={hasDice ? shown.falls : 'still'}
      animation={hasDice && shown.falls ? LANDING : STILL}
      duration={DURATION}
    >
      <Text
        category="h1"
        appearance={isNumber ? 'default' : 'hint'}
        textAlign="center"
        style={[layout.result, isNumber && layout.number]}
      >
        {isEmpty ? '--' : writeNumber(result)}
      </Text>
    </AnimatedView>
  );
}

const layout = StyleSheet.create({
  result: { minHeight: 68, paddingTop: 18, fontVariant: ['tabular-nums'] },
  number: { paddingTop: 0, fontSize: 56, lineHeight: 68 },
});
