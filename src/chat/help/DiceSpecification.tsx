import { StyleSheet } from 'react-native';
import { type Translate, useTranslation } from '../../i18n';
import { getFunctionsDescriptions } from '../../messaging/suggestions/functions';
import { Paragraph, Point, RollTest } from '../../ui/help';
import { Screen, Text, View } from '../../ui/kit';
import { type Block, DICE_SECTIONS } from './diceSections';

/** A function by its name, or an example of a roll. */
const explain = (formula: Exclude<Block, string>[number], t: Translate): readonly [string, string] => {
  if (typeof formula === 'string') return getFunctionsDescriptions(t)[formula];
  const text = 'result' in formula ? formula.result : t(`client:diceSpecification.${formula.explanation}`);
  return [formula.formula, text];
};

const Formulas = ({ formulas }: { formulas: Exclude<Block, string> }) => {
  const { t } = useTranslation();
  return (
    <View>
      {formulas.map(formula => {
        const [written, text] = explain(formula, t);
        return (
          <Point key={written}>
            <Paragraph>{`<code>${written}</code>: ${text};`}</Paragraph>
          </Point>
        );
      })}
    </View>
  );
};

/** Every kind of roll and every function, each to be tried out where it is explained. */
export function DiceSpecification() {
  const { t } = useTranslation();
  return (
    <Screen
      scroll
      scrollProps={{ contentContainerStyle: layout.content, keyboardShouldPersistTaps: 'handled' }}
    >
      {DICE_SECTIONS.map(({ title, blocks, test }) => (
        <View key={title ?? ''} style={layout.section}>
          {!!title && (
            <Text category="h6" status="success" accessibilityRole="header">
              {t(`client:diceSpecification.${title}`)}
            </Text>
          )}
          {blocks.map((block, place) =>
            typeof block === 'string' ? (
              <Paragraph key={place}>{t(`client:diceSpecification.${block}`)}</Paragraph>
            ) : (
              <Formulas key={place} formulas={block} />
            ),
          )}
          {!!test && <RollTest initialValue={test} />}
        </View>
      ))}
    </Screen>
  );
}

const layout = StyleSheet.create({
  content: { paddingHorizontal: 20, paddingTop: 4, paddingBottom: 80, gap: 28 },
  section: { gap: 8 },
});
