import client from './client.json';
import guides from './guides.json';
import news from './news.json';
import shared from './shared.json';

export default { client, guides, news, shared };
