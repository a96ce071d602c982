import client from './client.json';
import guides from './guides.json';
import news from './news.json';
import shared from './shared.json';

/** What the app loads; the texts of mails and pushes (`server.json`) stay with the server. */
export default { client, guides, news, shared };
