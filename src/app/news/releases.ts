/** What the news page tells of, the newest first. The texts stand in the catalog "news", under the version. */
export const RELEASES = [
  { version: '3.4.0', date: '2022-11-22T12:00:00.000Z', features: 2 },
  {
    version: '3.3.0',
    date: '2022-11-08T12:00:00.000Z',
    features: 4,
    picture: { name: 'welcome', height: 200 },
  },
  {
    version: '3.2.0',
    date: '2022-10-21T12:00:00.000Z',
    features: 2,
    picture: { name: 'messages', height: 200 },
  },
] as const satisfies readonly Release[];

export interface Release {
  version: string;
  date: string;
  /** How many there are. */
  features: number;
  picture?: { name: 'welcome' | 'messages'; height: number };
}

export const [{ version: NEWEST_VERSION }] = RELEASES;
