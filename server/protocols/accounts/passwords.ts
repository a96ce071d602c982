import { randomBytes, type ScryptOptions, scrypt, timingSafeEqual } from 'node:crypto';
import { MINUTE, SECOND } from '../../../src/core/time';

// About 80 ms and 32 MB for each guess. The cost is kept with each hash, so it can rise later.
const COST = 2 ** 15;
const MEMORY = 64 * 1024 * 1024;

const derive = (password: string, salt: Buffer, cost: number) =>
  new Promise<Buffer>((resolve, reject) => {
    const options: ScryptOptions = { N: cost, r: 8, p: 1, maxmem: MEMORY };
    scrypt(password.normalize(), salt, 32, options, (error, key) => (error ? reject(error) : resolve(key)));
  });

export const hashPassword = async (password: string): Promise<string> => {
  const salt = randomBytes(16);
  const key = await derive(password, salt, COST);
  return ['scrypt', COST, salt.toString('base64'), key.toString('base64')].join(':');
};

export const checkPassword = async (password: string, hash: string): Promise<boolean> => {
  const [, cost = '', salt = '', key = ''] = hash.split(':');
  const expected = Buffer.from(key, 'base64');
  const given = await derive(password, Buffer.from(salt, 'base64'), Number(cost));
  return expected.length === given.length && timingSafeEqual(expected, given);
};

const FREE_TRIES = 5;
const LONGEST_WAIT = 15 * MINUTE;

/** After five tries in a row that did not succeed each further one has to wait, twice as long each time. */
export type Brake = ReturnType<typeof createBrake>;

export const createBrake = (now: () => number) => {
  const failures = new Map<string, { count: number; until: number }>();
  return {
    isOpen: (uid: string) => now() >= (failures.get(uid)?.until ?? 0),
    /** Called before the password is looked at, or many guesses at once would all be free. */
    count: (uid: string) => {
      const count = (failures.get(uid)?.count ?? 0) + 1;
      const wait = count < FREE_TRIES ? 0 : Math.min(SECOND * 2 ** (count - FREE_TRIES), LONGEST_WAIT);
      failures.set(uid, { count, until: now() + wait });
    },
    release: (uid: string) => void failures.delete(uid),
  };
};
