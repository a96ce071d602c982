import type { Outbox, Sent } from '../store/outbox';
import { escapeHtml, htmlPage, linkify } from './html';
import { type Handler, sendJson } from './http';

const SHOWN = 200;
const KINDS = { mail: 'Mail', text: 'Text message', push: 'Push' };

/**
 * Everything that would have been sent, on one page at /outbox and as JSON at /outbox.json. It opens accounts,
 * so only this machine may read it.
 */
export const createOutboxHandler =
  (outbox: Outbox): Handler =>
  (request, response, url) => {
    if (!/^(127\.|::1$|::ffff:127\.)/.test(request.socket.remoteAddress ?? '')) {
      response
        .writeHead(403, { 'Content-Type': 'text/plain' })
        .end('Open this page on the machine that runs the server.');
      return;
    }
    const messages = outbox.list(SHOWN);
    if (url.pathname.endsWith('.json')) return sendJson(response, 200, messages);
    const body = messages.map(show).join('\n') || '<p>Nothing has been sent yet.</p>';
    response.writeHead(200, { 'Content-Type': 'text/html; charset=utf-8', 'Cache-Control': 'no-store' });
    response.end(htmlPage('Outbox', body));
  };

const show = ({ id, sentAt, kind, to, subject, text, data }: Sent) => `<article id="${id}">
<small>${KINDS[kind]} to ${escapeHtml(to)}, ${new Date(sentAt).toLocaleString('en-GB')}</small>
${subject ? `<p><strong>${escapeHtml(subject)}</strong></p>` : ''}
<p>${linkify(text)}</p>
${data ? `<p><small>${escapeHtml(JSON.stringify(data))}</small></p>` : ''}
</article>`;
