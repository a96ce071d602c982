import { describe, expect, it } from 'vitest';
import { createLogger } from './logger';

describe('logger', () => {
  it('keeps the newest entries', () => {
    const logger = createLogger({ capacity: 2 });
    logger.info('one');
    logger.identifyUser('u1');
    logger.routeChange('CHAT');
    expect(logger.entries.map(({ kind, values }) => [kind, ...values])).toEqual([
      ['user', 'u1'],
      ['route', 'CHAT'],
    ]);
  });

  it('writes no words, names, addresses or tokens of people', () => {
    const logger = createLogger({ capacity: 10 });
    const token = `eyJhbGciOi.${'aB3-'.repeat(30)}`;
    const loop: Record<string, unknown> = { campaignId: 'c1' };
    loop.self = loop;
    logger.info(`invited anna.b@example.org`, {
      campaignId: 'c1',
      message: { text: 'I open the door', seq: 3 },
      list: [{ displayName: 'Anna', count: 2 }],
      pushToken: 'short',
    });
    logger.error(new Error(`no account for anna.b@example.org with ${token}`), 'login', token, loop);
    const written = JSON.stringify(logger.entries);
    for (const secret of ['anna', 'Anna', 'door', 'short', 'aB3-']) expect(written).not.toContain(secret);
    expect(logger.entries[0]?.values[0]).toMatchObject({ campaignId: 'c1', list: [{ count: 2 }] });
  });
});
