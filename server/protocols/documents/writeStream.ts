import type { DocumentStore } from '../../store/documents';
import type { Access } from './access';
import type { Channel } from './channel';
import { commitWrites } from './commit';
import { readObject } from './readValue';
import { readWrites } from './readWrite';
import { formatFailure, formatTime } from './wire';

/** Each message is one atomic batch. After a failed one the client sends the later ones again, on a new stream. */
export const serveWrites = (channel: Channel, store: DocumentStore, openAccess: () => Access) => {
  let access: Access | undefined;
  let answers = 0;
  let failed = false;

  const answer = (message: unknown) => {
    const { writes: sent } = readObject(message, 'A message');
    const streamToken = Buffer.from(String(answers++)).toString('base64');
    if (!access) {
      access = openAccess();
      return { streamId: '1', streamToken };
    }
    const writes = readWrites(sent);
    if (!writes.length) return { streamToken, commitTime: formatTime(store.last()) };
    return { streamToken, ...commitWrites(store, access, writes) };
  };

  const end = (error: unknown) => {
    failed = true;
    const { code, status, message } = formatFailure(error);
    channel.send({ error: { code, status, message } });
    channel.finish();
  };

  channel.onMessage = message => {
    if (failed) return;
    try {
      channel.send(answer(message));
    } catch (error) {
      end(error);
    }
  };
  return { end };
};
