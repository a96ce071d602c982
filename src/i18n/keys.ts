import type client from './en/client.json';
import type guides from './en/guides.json';
import type news from './en/news.json';
import type server from './en/server.json';
import type shared from './en/shared.json';

interface Texts {
  client: typeof client;
  guides: typeof guides;
  news: typeof news;
  server: typeof server;
  shared: typeof shared;
}

type Keys<Part, Prefix extends string> = {
  [Name in keyof Part & string]: Part[Name] extends string
    ? `${Prefix}${Name}`
    : Keys<Part[Name], `${Prefix}${Name}.`>;
}[keyof Part & string];

/** Every text by the key that finds it, as the English ones are the whole. */
export type TextKey = { [Space in keyof Texts]: Keys<Texts[Space], `${Space}:`> }[keyof Texts];

/** How the texts below one name go on: `TextName<'client:imageEditor'>` is 'zoomIn', 'zoomOut' and so forth. */
export type TextName<Above extends string, Key = TextKey> = Key extends `${Above}.${infer Name}`
  ? Name
  : never;
