/*
 * Lets the user pick the language of the app from a radio list, with the credits of the
 * translators below. A choice is marked, stored and applied, and then the screen closes without
 * waiting for the texts. It also ends the use of a translator's language, which SelectTranslation
 * sets.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { logEvent } from '../../core/analytics';
import { catchInternalError } from '../../core/errors';
import { useNavigation } from '../../core/navigation';
import { LANGUAGES, setLocale, useTranslation } from '../../i18n';
import { Screen, ScrollView, SettingsGroup, View } from '../../ui/kit';
import { moveFocusWithArrows } from '../../ui/kit/keys';
import { RadioRow } from './RadioRow';
import { Translators } from './Translators';
import { useTranslatorLanguage } from './translatorLanguage';

/** By the codes of their letters. */
const getChoices = () => Object.values(LANGUAGES).sort((a, b) => (a.name < b.name ? -1 : 1));

export function SelectLanguage() {
  const { t, i18n } = useTranslation();
  const navigation = useNavigation();
  const [, setTranslatorLanguage] = useTranslatorLanguage();
  // Passing the function itself makes React sort once per mount, not on each render. Object.values
  // gives a new array, so the sort leaves LANGUAGES as it is.
  const [choices] = useState(getChoices);
  // May be a code that is not in the list. Then no row is checked, and the first one takes the tab
  // stop so that the keyboard can still enter the group.
  const [selected, setSelected] = useState(i18n.resolvedLanguage ?? 'en');

  // Who tries the texts of translators may have a language that is none of these.
  const { id: tabStop } = choices.find(({ id }) => id === selected) ?? choices[0] ?? {};

  // A press on the language already chosen ends here: nothing is stored or logged, and the screen
  // stays open.
  const choose = (id: string) => {
    if (id === selected) return;
    setSelected(id);
    setTranslatorLanguage(null);
    setLocale(id);
    // Not awaited, so goBack follows at once. If the change fails, the error goes to
    // catchInternalError, while the locale has already been set and the event logged.
    i18n.changeLanguage(id).catch(catchInternalError('SelectLanguage'));
    logEvent('USER_LANGUAGE_SELECTED', { language: id });
    navigation.goBack();
  };

  return (
    <Screen level="2">
      <ScrollView flex contentContainerStyle={layout.page}>
        <View
          role="radiogroup"
          aria-label={t('client:lookingForPlayers.fields.language')}
          {...moveFocusWithArrows}
        >
          <SettingsGroup>
            {choices.map(({ id, name }) => (
              <RadioRow
                key={id}
                title={name}
                language={id}
                checked={id === selected}
                focusable={id === tabStop}
                onChoose={() => choose(id)}
              />
            ))}
          </SettingsGroup>
        </View>
        <Translators />
      </ScrollView>
    </Screen>
  );
}

const layout = StyleSheet.create({ page: { padding: 12, paddingBottom: 24, gap: 20 } });
