import type { Socket } from 'node:net';
import type { TextKey } from '../../src/i18n/keys';
import { translate } from '../../src/i18n/server';
import type { Outbox, Sent } from '../store/outbox';
import { escapeHtml, getLanguage, htmlPage, linkify, sendPage } from './html';
import { type Handler, sendJson } from './http';

const SHOWN = 200;

/** The host may open the page by the address that others use: then both ends of the connection have it. */
const isFromHere = ({ remoteAddress = '', localAddress }: Pick<Socket, 'remoteAddress' | 'localAddress'>) =>
  remoteAddress === localAddress || /^(127\.|::1$|::ffff:127\.)/.test(remoteAddress);

/**
 * Everything that would have been sent, on one page at /outbox and as JSON at /outbox.json. It opens accounts,
 * so only this machine may read it.
 */
export const createOutboxHandler =
  (outbox: Outbox): Handler =>
  (request, response, url) => {
    const language = getLanguage(request, url);
    const send = (body: string, status?: number) =>
      sendPage(response, htmlPage(translate(language, 'server:outbox.title'), body, language), status);
    const say = (key: TextKey) => `<article><p>${escapeHtml(translate(language, key))}</p></article>`;
    if (!isFromHere(request.socket)) {
      send(say('server:outbox.closed'), 403);
      return;
    }
    const messages = outbox.list(SHOWN);
    if (url.pathname.endsWith('.json')) return sendJson(response, 200, messages);
    send(messages.map(sent => show(sent, language)).join('\n') || say('server:outbox.empty'));
  };

const show = ({ id, sentAt, kind, to, subject, text, data }: Sent, language: string) => `<article id="${id}">
<small>${escapeHtml(translate(language, `server:outbox.${kind}`, { to }))}, ${new Date(sentAt).toLocaleString(language)}</small>
${subject ? `<p><strong>${escapeHtml(subject)}</strong></p>` : ''}
<p>${linkify(text)}</p>
${data ? `<p><small>${escapeHtml(JSON.stringify(data))}</small></p>` : ''}
</article>`;
