/*
 * Reads a folder of translated JSON files and saves them as a language that translators can try.
 * The English texts decide which file names are looked for, and saveTranslation returns the share
 * that is translated.
 */
import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Catalog, CatalogIndex } from '../../src/i18n/catalog';
import english from '../../src/i18n/en/texts-en';
import { saveTranslation } from '../operations/account/translations';
import { type Command, CommandError } from './command';

/**
 * A namespace without a file is skipped, so a half-finished folder works. Files with other names
 * are not read, and broken JSON throws.
 */
const readCatalogs = (folder: string): CatalogIndex =>
  Object.fromEntries(
    Object.keys(english).flatMap(namespace => {
      const file = join(folder, `${namespace}.json`);
      return existsSync(file) ? [[namespace, JSON.parse(readFileSync(file, 'utf8')) as Catalog]] : [];
    }),
  );

/** Stands in for the translation service, whose export is such a folder. */
export const translation: Command = {
  usage: 'language name folder',
  help: 'offers translators the texts of a folder that is built as src/i18n/en',
  run: async ({ cloud }, [languageId = '', name = '', folder = '']) => {
    // The id takes 2 to 20 letters, digits, underscores or hyphens, so "de" and "pt-BR" pass and
    // "d" does not.
    if (!/^[\w-]{2,20}$/.test(languageId) || !name)
      throw new CommandError('Name the language by its id and its name, such as: de Deutsch texts/de');
    const catalogs = readCatalogs(folder);
    if (Object.keys(catalogs).length === 0) throw new CommandError(`There are no texts in "${folder}".`);
    const progress = await saveTranslation(cloud, languageId, name, catalogs);
    return [`Translators can try ${name} now; ${progress}% of its texts are there.`];
  },
};
