/*
 * Lets the user change a dice expression, roll it and read the result below. The input's submit
 * key and the dice button both run `roll`, which keeps the outcome as text for `RollParsed` to
 * draw. Editing the expression leaves the last result standing until the next roll.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import rollDicePad from '../../../common/assets/images/menu/roll-dice-pad.png';
import { logEvent } from '../../core/analytics';
import { MONOSPACE } from '../../core/layout';
import { useTranslation } from '../../i18n';
import { rollResult } from '../../messaging/dice/rollMarkup';
import { Button, Image, Input, useTheme, View } from '../kit';
import { RollParsed } from '../message';

/** An expression to try out and change. */
export function RollTest({ initialValue }: { initialValue: string }) {
  const theme = useTheme();
  const { t } = useTranslation();
  // `initialValue` counts only at the first render; another value given later does not replace
  // what stands in the input.
  const [expression, setExpression] = useState(initialValue);
  // Empty until the first roll, and while it is empty no result is drawn.
  const [result, setResult] = useState('');
  const roll = () => {
    logEvent('ROLLING_GUIDE_TEST');
    setResult(String(rollResult(expression, true)));
  };
  // The live region is there before any result, because screen readers announce what changes
  // inside a region they already know.
  return (
    <View level="2" style={layout.test}>
      <View row align="center" style={layout.row}>
        <Input
          value={expression}
          onChangeText={setExpression}
          onSubmitEditing={roll}
          blurOnSubmit={false}
          returnKeyType="send"
          autoCapitalize="none"
          autoCorrect={false}
          accessibilityLabel={t('client:rolls.diceFormula')}
          style={layout.input}
          textStyle={layout.formula}
        />
        <Button
          appearance="ghost"
          accessibilityLabel={t('client:chat.toolbar.dice')}
          icon={<Image source={rollDicePad} size={28} tintColor={theme.textPrimaryColor} />}
          onPress={roll}
        />
      </View>
      <View aria-live="polite">
        {!!result && (
          <RollParsed rollText={result} textAlign="center" style={[layout.formula, layout.result]} />
        )}
      </View>
    </View>
  );
}

const layout = StyleSheet.create({
  test: { padding: 8, borderRadius: 12 },
  row: { gap: 8 },
  input: { flex: 1 },
  formula: { fontFamily: MONOSPACE },
  result: { lineHeight: 26, marginTop: 8 },
});
