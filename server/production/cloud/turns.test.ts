/*
 * Checks the order of turns at one document, and that two holders who wait for each other get
 * free.
 */
import { expect, test } from 'vitest';
import { createTurns } from './turns';

test('transactions take turns at a document, and none waits for ever', async () => {
  const join = createTurns(50);
  const log: string[] = [];
  const [first, second, third] = [join(), join(), join()];
  await first.take('a');
  const waiting = [second, third].map(async (turns, i) => {
    await turns.take('a');
    log.push(`turn ${i}`);
    turns.end();
  });
  await first.take('a');
  log.push('still first');
  first.end();
  await Promise.all(waiting);
  expect(log).toEqual(['still first', 'turn 0', 'turn 1']);

  const [one, other] = [join(), join()];
  await Promise.all([one.take('a'), other.take('b')]);
  // Each now wants what the other holds and nobody calls `end`, so only the limit of 50 ms lets
  // this finish.
  await Promise.all([one.take('b'), other.take('a')]);
});
