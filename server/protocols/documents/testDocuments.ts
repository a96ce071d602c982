import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import type { Guard } from '../../rules/guard';
import { createClock } from '../../store/clock';
import { openDatabase } from '../../store/database';
import { createDocumentStore } from '../../store/documents';
import { OPEN } from '../../testParts';
import { allowOrigin, readBody } from '../http';
import type { ChannelLimits } from './channel';
import { createDocuments } from './index';

export interface TestOptions {
  dataFolder: string;
  port?: number;
  guard?: Partial<Guard>;
  limits?: Partial<ChannelLimits>;
  now?: () => number;
}

/** The document side alone, on a free port. The token "owner" is an administrator's; any other is a user's id. */
export const startDocuments = async ({ dataFolder, port = 0, guard, limits, now }: TestOptions) => {
  const database = openDatabase(dataFolder);
  const store = createDocumentStore(database, createClock(database, now));
  const documents = createDocuments({
    database,
    store,
    guard: { ...OPEN, ...guard },
    verify: token => ({ uid: token, administrator: token === 'owner' }),
    limits,
  });
  const server = createServer((request, response) => {
    if (allowOrigin(request, response)) return;
    void readBody(request, 10_000_000).then(body => {
      const url = new URL(request.url ?? '/', 'http://localhost');
      if (!documents.handle(request, response, url, body ?? '')) response.writeHead(404).end();
    });
  });
  await new Promise<void>(resolve => server.listen(port, '127.0.0.1', resolve));
  return {
    port: (server.address() as AddressInfo).port,
    store,
    stop: async () => {
      const closed = new Promise(resolve => server.close(resolve));
      documents.close();
      server.closeAllConnections();
      await closed;
      database.close();
    },
  };
};
