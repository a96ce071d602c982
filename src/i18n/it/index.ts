/*
 * Bundles the Italian client, news and shared texts by namespace.
 */
import client from './client.json';
import news from './news.json';
import shared from './shared.json';

export default { client, news, shared };
