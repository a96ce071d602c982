/*
 * Lists the translations that the server offers and puts the chosen one into the running app. The
 * list is fetched once on mount; a press on a row, or on Reload in the chosen row, runs download,
 * which stores the choice, fetches the texts through applyTexts and reports the outcome. The
 * downloading flag keeps a second download from starting and turns the Reload button into a
 * spinner.
 */
import { useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import useNavigationCustomOptions from '../../app/navigation/headerOptions';
import { callableTranslationDownload, callableTranslationGetAll } from '../../core/callables';
import { unknownError } from '../../core/errors';
import { openTranslationGuidelinesLink } from '../../core/links';
import { Toast } from '../../core/toast';
import { i18n } from '../../i18n';
import type { Catalog, Namespace } from '../../i18n/catalog';
import { DataHandlerView } from '../../ui/data-handler';
import { Button, Screen, ScrollView, SettingsGroup, Spinner, Text } from '../../ui/kit';
import { RadioRow } from './RadioRow';
import { useTranslatorLanguage } from './translatorLanguage';

/**
 * Derived from the callable's answer, so it follows when that type changes.
 */
type Translation = Awaited<ReturnType<typeof callableTranslationGetAll>>[number];

/**
 * Errors of both the list and the downloads are reported under this context.
 */
const CONTEXT = 'SelectTranslation callableI18nAllTranslations';

/** Puts the newest texts over the app's own, until the app is closed. */
const applyTexts = async (languageId: string) => {
  // The answer maps a namespace to its texts, so two namespaces make two rounds of the loop. If
  // the download fails, nothing has been added yet and the language stays as it was.
  const catalogs = Object.entries(await callableTranslationDownload({ languageId }));
  for (const [namespace, texts] of catalogs) {
    await i18n.addResourceBundle(languageId, namespace as Namespace, texts as Catalog);
  }
  // Comes last, so that the language is switched when its bundles are in place. It also runs on a
  // reload of the language already in use.
  await i18n.changeLanguage(languageId);
};

/**
 * Kept outside the component so that the header hook gets the same object on each render.
 */
const HEADER = { title: 'Translator - Select Translation' };

/** For translators, who see their texts in the app before everybody else does. */
export function SelectTranslation() {
  useNavigationCustomOptions(HEADER);
  const [translations, setTranslations] = useState<Translation[]>();
  const [loading, setLoading] = useState(true);
  const [downloading, setDownloading] = useState(false);
  const [selected, setSelected] = useTranslatorLanguage();

  // The empty dependency list makes this run on mount. After a failure translations stays
  // undefined while loading still turns false, so DataHandlerView does not wait forever.
  useEffect(() => {
    callableTranslationGetAll()
      .then(setTranslations)
      .catch((error: unknown) => unknownError(error, CONTEXT))
      .finally(() => setLoading(false));
  }, []);

  const download = async ({ languageId, language }: Translation) => {
    // Of two at once the later answer would win, whichever row is chosen.
    if (downloading) return;
    setDownloading(true);
    // Set before the download starts, because the spinner is drawn in the selected row alone. If
    // the download fails, the row stays selected and its Reload button offers another try.
    setSelected(languageId);
    try {
      await applyTexts(languageId);
      Toast.success(`Using Crowdin translation: ${language.name}`);
    } catch (error) {
      unknownError(error, CONTEXT);
    }
    // Reached after success and failure alike, since the catch does not rethrow.
    setDownloading(false);
  };

  const drawAction = (translation: Translation) =>
    downloading ? (
      <Spinner size="small" />
    ) : (
      <Button size="small" appearance="outline" onPress={() => void download(translation)}>
        Reload
      </Button>
    );

  return (
    <Screen level="2">
      <DataHandlerView data={translations} meta={{ loading }}>
        <ScrollView flex contentContainerStyle={layout.page}>
          <Text>Select a translation to download directly from Crowdin.</Text>
          <SettingsGroup>
            {translations?.map(translation => {
              // The id and the progress form the description: 'fr' with 80 gives "fr (80%)".
              const { languageId, language, translationProgress } = translation;
              const isSelected = languageId === selected;
              return (
                <RadioRow
                  key={languageId}
                  title={language.name}
                  description={`${languageId} (${translationProgress}%)`}
                  checked={isSelected}
                  onChoose={() => void download(translation)}
                  right={isSelected && drawAction(translation)}
                />
              );
            })}
          </SettingsGroup>
          {!!openTranslationGuidelinesLink && (
            <Text textAlign="center">
              Please always follow{' '}
              <Text
                status="info"
                accessibilityRole="link"
                onPress={() => void openTranslationGuidelinesLink?.()}
              >
                Zund Translation Guidelines
              </Text>
              .
            </Text>
          )}
        </ScrollView>
      </DataHandlerView>
    </Screen>
  );
}

const layout = StyleSheet.create({ page: { padding: 12, paddingBottom: 24, gap: 16 } });
