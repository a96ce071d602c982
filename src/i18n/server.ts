import { type CatalogIndex, chooseLanguage, fallback, findMessage } from './catalog';
import deServer from './de/server.json';
import deShared from './de/shared.json';
import server from './en/server.json';
import shared from './en/shared.json';
import esServer from './es/server.json';
import esShared from './es/shared.json';
import esArServer from './es-AR/server.json';
import esArShared from './es-AR/shared.json';
import itServer from './it/server.json';
import itShared from './it/shared.json';
import type { TextKey } from './keys';
import { formatMessage } from './message';
import ptBrServer from './pt-BR/server.json';
import ptBrShared from './pt-BR/shared.json';
import ruServer from './ru/server.json';
import ruShared from './ru/shared.json';

/** What a language lacks is served in English. */
const CATALOGS: Record<string, CatalogIndex> = {
  de: { server: deServer, shared: deShared },
  en: { server, shared },
  es: { server: esServer, shared: esShared },
  'es-AR': { server: esArServer, shared: esArShared },
  it: { server: itServer, shared: itShared },
  'pt-BR': { server: ptBrServer, shared: ptBrShared },
  ru: { server: ruServer, shared: ruShared },
};

/** The language for a tag that a browser or a device sends. */
export const findLanguage = (tag?: string) => chooseLanguage(Object.keys(CATALOGS), tag) ?? fallback;

/**
 * The server's texts: mails and pushes, with the catalogs "server" and "shared". Values stand in the text as they are;
 * for a mail in HTML escape them first.
 */
export const translate = (
  language: string | null | undefined,
  key: TextKey,
  values?: Record<string, string | number | undefined>,
) => {
  const message = findMessage(key, language || fallback, (tag, namespace) => CATALOGS[tag]?.[namespace]);
  return message ? formatMessage(message, values).join('') : key;
};
