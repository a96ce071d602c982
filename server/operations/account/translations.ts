/*
 * Keeps the translations of the app's texts, each language as one document holding JSON, and hands
 * them out to translators. Saving compares the texts with the English catalog and stores the
 * progress beside them, so that the list of languages can be given without parsing any texts. Both
 * reading operations first check that the caller is a translator.
 */
import { ERROR_CODES } from '../../../src/core/errorCodes';
import { TRANSLATIONS } from '../../../src/core/paths';
import type { Catalog, CatalogIndex } from '../../../src/i18n/catalog';
import english from '../../../src/i18n/en/texts-en';
import { id, readArgs } from '../args';
import { type Call, type Cloud, type Operation, Refusal } from '../cloud';
import { newRecord } from '../records';
import { getPrivateUser } from '../users';

/** One document for each language that is being translated, with all its texts as JSON. */
interface Translation {
  name: string;
  /** Per cent of the English texts. */
  progress: number;
  texts: string;
}

/**
 * Walks the English catalog, so texts that exist just in the translation count for nothing. A
 * group that is missing or is no object is still walked, to count its texts as not done.
 */
const countTexts = (catalog: Catalog, translated: Catalog | undefined): [all: number, done: number] => {
  const counts = Object.entries(catalog).map(([name, text]): [number, number] => {
    // Without the check for an own property, a text named like something every object inherits,
    // such as `constructor`, would find that instead.
    const own = translated && Object.hasOwn(translated, name) ? translated[name] : undefined;
    if (typeof text === 'string') return [1, typeof own === 'string' && own !== '' ? 1 : 0];
    return countTexts(text, typeof own === 'object' ? own : undefined);
  });
  return [counts.reduce((sum, [all]) => sum + all, 0), counts.reduce((sum, [, done]) => sum + done, 0)];
};

/** Takes the place of what the language had before. Gives the progress. */
export const saveTranslation = async (
  { transaction }: Pick<Cloud, 'transaction'>,
  languageId: string,
  name: string,
  texts: CatalogIndex,
) => {
  const [all, done] = countTexts(english, texts);
  // Rounded down: 199 of 200 texts give 99, and 100 means that none is missing.
  const translation: Translation = {
    name,
    progress: Math.floor((100 * done) / all),
    // An empty one would hide the text that the app has.
    texts: JSON.stringify(texts, (_, text: unknown) => (text === '' ? undefined : text)),
  };
  await transaction(async ({ set }) => set(`${TRANSLATIONS}/${languageId}`, newRecord({ ...translation })));
  return translation.progress;
};

const mustTranslate = async ({ cloud, uid }: Call) => {
  if (!(await getPrivateUser(cloud, uid))?.protected?.translator)
    throw new Refusal('permission-denied', ERROR_CODES.ZUND_NOT_ALLOWED);
};

export const getTranslations: Operation = async call => {
  await mustTranslate(call);
  const found = await call.cloud.query({ from: TRANSLATIONS });
  return found.map(({ id: languageId, data }) => {
    const { name, progress } = data as unknown as Translation;
    return { languageId, language: { name }, translationProgress: progress };
  });
};

export const downloadTranslation: Operation = async (call, args) => {
  await mustTranslate(call);
  const { languageId } = readArgs(args, { languageId: id });
  const stored = await call.cloud.get(`${TRANSLATIONS}/${languageId}`);
  if (!stored) throw new Refusal('not-found', ERROR_CODES.ZUND_NOT_FOUND);
  return JSON.parse((stored as unknown as Translation).texts);
};
