import type { Outbox, Sent } from '../store/outbox';
import { escapeHtml, htmlPage, linkify, sendPage } from './html';
import { type Handler, sendJson } from './http';

const SHOWN = 200;
const EMPTY =
  '<article><p>Nothing has been sent yet. Mails, text messages and pushes appear here instead of leaving this computer.</p></article>';
const CLOSED =
  '<article><p>This page opens only on the computer that runs this Zund. Ask its host for your mail.</p></article>';
const KINDS = { mail: 'Mail', text: 'Text message', push: 'Push' };

/**
 * Everything that would have been sent, on one page at /outbox and as JSON at /outbox.json. It opens accounts,
 * so only this machine may read it.
 */
export const createOutboxHandler =
  (outbox: Outbox): Handler =>
  (request, response, url) => {
    if (!/^(127\.|::1$|::ffff:127\.)/.test(request.socket.remoteAddress ?? '')) {
      sendPage(response, htmlPage('Outbox', CLOSED), 403);
      return;
    }
    const messages = outbox.list(SHOWN);
    if (url.pathname.endsWith('.json')) return sendJson(response, 200, messages);
    sendPage(response, htmlPage('Outbox', messages.map(show).join('\n') || EMPTY));
  };

const show = ({ id, sentAt, kind, to, subject, text, data }: Sent) => `<article id="${id}">
<small>${KINDS[kind]} to ${escapeHtml(to)}, ${new Date(sentAt).toLocaleString('en-GB')}</small>
${subject ? `<p><strong>${escapeHtml(subject)}</strong></p>` : ''}
<p>${linkify(text)}</p>
${data ? `<p><small>${escapeHtml(JSON.stringify(data))}</small></p>` : ''}
</article>`;
