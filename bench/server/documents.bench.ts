/*
 * Fills a fresh folder with 100,000 messages, then times two questions put to them: the newest of
 * one chat, and what is new to one user. The fill has to come first. The first question is timed
 * apart, so that making the index does not weigh on the repeated runs.
 */
import { openHostData } from '../../server/hostData';
import { makeFolder } from '../../server/testParts';
import { measure, report } from '../harness';
import { CHATS, MESSAGES, storeMessages } from './messages';

const folder = makeFolder();
const { cloud, documents, close } = openHostData(folder.path);
const fillStart = performance.now();
storeMessages(documents);
await report('store a message in a batch of 1000', [(performance.now() - fillStart) / MESSAGES]);

const newest = () =>
  cloud.query({
    from: 'campaigns/campaign7/messages',
    where: [['_deleted', '==', false]],
    orderBy: [['seq', 'desc']],
    limit: 50,
  });
const start = performance.now();
await newest();
await report('the first question of its kind, which makes the index', [performance.now() - start]);
await measure('newest 50 of a chat, of 100,000 messages', { run: newest, bar: { ms: 2 } });
// Message n is dated n milliseconds, so the bound is 100,000 - 20 * 500 = 90,000. user7 is
// addressed in chats 6 and 7, with 20 later messages in each: 40 match.
await measure('new messages to a user, over all chats', {
  run: () =>
    cloud.query({
      from: 'messages',
      group: true,
      where: [
        ['to', 'array-contains', 'user7'],
        ['updatedAt', '>', new Date(MESSAGES - 20 * CHATS)],
      ],
      orderBy: [['updatedAt']],
    }),
  bar: { ms: 2 },
});
close();
folder.remove();
