import { StyleSheet } from 'react-native';
import { useTranslation } from '../../i18n';
import { getFunctionsDescriptions } from '../../messaging/suggestions/functions';
import { Bullet, Paragraph, RollTest } from '../../ui/help';
import { Screen, Text, View } from '../../ui/kit';
import { type Block, DICE_SECTIONS } from './diceSections';

const Formulas = ({ formulas }: { formulas: Exclude<Block, string> }) => {
  const { t } = useTranslation();
  const functions = getFunctionsDescriptions(t);
  return (
    <Text>
      {formulas.map(formula => {
        const [written, explanation] = typeof formula === 'string' ? functions[formula] : formula;
        const text = explanation.startsWith('client:') ? t(explanation) : explanation;
        return <Bullet key={written}>{`<code>${written}</code>: ${text};`}</Bullet>;
      })}
    </Text>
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
              {t(title)}
            </Text>
          )}
          {blocks.map((block, place) =>
            typeof block === 'string' ? (
              <Paragraph key={place}>{t(block)}</Paragraph>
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
