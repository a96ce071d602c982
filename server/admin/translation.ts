import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Catalog, CatalogIndex } from '../../src/i18n/catalog';
import english from '../../src/i18n/en';
import { saveTranslation } from '../operations/account/translations';
import type { Cloud } from '../operations/cloud';

const readCatalogs = (folder: string): CatalogIndex =>
  Object.fromEntries(
    Object.keys(english).flatMap(namespace => {
      const file = join(folder, `${namespace}.json`);
      return existsSync(file) ? [[namespace, JSON.parse(readFileSync(file, 'utf8')) as Catalog]] : [];
    }),
  );

/**
 * Stands in for the translation service, whose export is such a folder. Gives the progress in per cent, and nothing for a
 * folder without texts.
 */
export const offerTranslation = async (
  cloud: Cloud,
  { languageId, name, folder }: { languageId: string; name: string; folder: string },
) => {
  const catalogs = readCatalogs(folder);
  if (Object.keys(catalogs).length === 0) return undefined;
  return saveTranslation(cloud, languageId, name, catalogs);
};
