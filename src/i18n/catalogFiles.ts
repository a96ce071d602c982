import { existsSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import type { Catalog } from './catalog';

/** For the checks of the catalogs: they read the files, as no part of the app ever holds all of them. */
export const folder = dirname(fileURLToPath(import.meta.url));

const NAMESPACES = ['client', 'guides', 'news', 'server', 'shared'];

const flatten = (catalog: Catalog, prefix: string): [string, string][] =>
  Object.entries(catalog).flatMap(([name, entry]) =>
    typeof entry === 'string'
      ? [[prefix + name, entry] as [string, string]]
      : flatten(entry, `${prefix}${name}.`),
  );

/** Every text of a language by its full key. */
export const read = (language: string) =>
  new Map(
    NAMESPACES.flatMap(namespace => {
      const file = join(folder, language, `${namespace}.json`);
      return existsSync(file)
        ? flatten(JSON.parse(readFileSync(file, 'utf8')) as Catalog, `${namespace}:`)
        : [];
    }),
  );
