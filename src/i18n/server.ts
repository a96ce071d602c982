import { type CatalogIndex, fallback, findMessage } from './catalog';
import server from './en/server.json';
import shared from './en/shared.json';
import { formatMessage } from './message';

/** A language that is not here, or lacks a text, is served in English. */
const CATALOGS: Record<string, CatalogIndex> = { en: { server, shared } };

/**
 * The server's texts: mails and pushes, with the catalogs "server" and "shared". Values stand in the text as they are;
 * for a mail in HTML escape them first.
 */
export const translate = (
  language: string | null | undefined,
  key: string,
  values?: Record<string, string | number | undefined>,
) => {
  const message = findMessage(key, language || fallback, (tag, namespace) => CATALOGS[tag]?.[namespace]);
  return message ? formatMessage(message, values).join('') : key;
};
