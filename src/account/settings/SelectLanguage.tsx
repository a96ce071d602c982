import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { logEvent } from '../../core/analytics';
import { catchInternalError } from '../../core/errors';
import { useNavigation } from '../../core/navigation';
import { LANGUAGES, setLocale, useTranslation } from '../../i18n';
import { Screen, ScrollView, SettingsGroup } from '../../ui/kit';
import { RadioRow } from './RadioRow';
import { Translators } from './Translators';
import { useTranslatorLanguage } from './translatorLanguage';

/** By the codes of their letters. */
const getChoices = () => Object.values(LANGUAGES).sort((a, b) => (a.name < b.name ? -1 : 1));

export function SelectLanguage() {
  const { i18n } = useTranslation();
  const navigation = useNavigation();
  const [, setTranslatorLanguage] = useTranslatorLanguage();
  const [choices] = useState(getChoices);
  const [selected, setSelected] = useState(i18n.resolvedLanguage ?? 'en');

  const choose = (id: string) => {
    if (id === selected) return;
    setSelected(id);
    setTranslatorLanguage(null);
    setLocale(id);
    i18n.changeLanguage(id).catch(catchInternalError('SelectLanguage'));
    logEvent('USER_LANGUAGE_SELECTED', { language: id });
    navigation.goBack();
  };

  return (
    <Screen level="2">
      <ScrollView flex contentContainerStyle={layout.page}>
        <SettingsGroup>
          {choices.map(({ id, name }) => (
            <RadioRow key={id} title={name} checked={id === selected} onChoose={() => choose(id)} />
          ))}
        </SettingsGroup>
        <Translators />
      </ScrollView>
    </Screen>
  );
}

const layout = StyleSheet.create({ page: { padding: 12, paddingBottom: 24, gap: 20 } });
