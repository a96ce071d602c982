/*
 * Credits the translators below the language list, grouped by language with one chip for each
 * nickname. The groups are worked out once, when the module loads, by joining LANGUAGES with the
 * table of nicknames.
 */
import { StyleSheet } from 'react-native';
import { LANGUAGES, useTranslation } from '../../i18n';
import { HR, Text, useTheme, View } from '../../ui/kit';

/** Nicknames of those who translate, by their language's name at the translation service. */
const TRANSLATORS: Readonly<Record<string, readonly string[]>> = {};

/**
 * The join goes by crowdinName, while the heading shows name. A language without an entry gives
 * [], which flatMap drops; one with two nicknames gives a single group of two chips. Nicknames are
 * React keys, so they must not repeat within a language.
 */
const credits = Object.values(LANGUAGES).flatMap(({ name, crowdinName }) => {
  const people = TRANSLATORS[crowdinName];
  return people ? [{ name, people }] : [];
});

export function Translators() {
  const { t } = useTranslation();
  const theme = useTheme();
  // Without credits the rule and the heading go too.
  if (credits.length === 0) return null;
  return (
    <View style={layout.credits}>
      <HR />
      <Text category="p2" textAlign="center">
        {t('client:settings.selectLanguage.translatedBy')}
      </Text>
      {credits.map(({ name, people }) => (
        <View key={name} align="center" style={layout.language}>
          <Text category="s2">{name}</Text>
          <View row center style={layout.people}>
            {people.map(nickname => (
              <View key={nickname} style={[layout.chip, { backgroundColor: theme.colorSecondary700 }]}>
                <Text category="c2" color={theme.colorBasic100}>
                  {nickname}
                </Text>
              </View>
            ))}
          </View>
        </View>
      ))}
    </View>
  );
}

const layout = StyleSheet.create({
  credits: { gap: 16 },
  language: { gap: 6 },
  people: { flexWrap: 'wrap', gap: 8 },
  chip: { borderRadius: 50, paddingVertical: 3, paddingHorizontal: 12 },
});
