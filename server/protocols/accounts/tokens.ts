import { createHmac, randomBytes, timingSafeEqual } from 'node:crypto';
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { isObject } from '../http';

export type Claims = Record<string, unknown>;

export interface Signer {
  sign: (claims: Claims) => string;
  /** Undefined unless this server signed the token and its time has not run out. */
  read: (token: string) => Claims | undefined;
}

const encode = (value: unknown) => Buffer.from(JSON.stringify(value)).toString('base64url');
const HEAD = encode({ alg: 'HS256', typ: 'JWT' });

/** Times in tokens are those of the machine, also when a test sets the server's clock: clients compare them with theirs. */
export const createSigner = (secret: Buffer): Signer => {
  const seal = (text: string) => createHmac('sha256', secret).update(text).digest();
  return {
    sign: claims => {
      const text = `${HEAD}.${encode(claims)}`;
      return `${text}.${seal(text).toString('base64url')}`;
    },
    read: token => {
      const [head, body = '', signature = ''] = token.split('.');
      const given = Buffer.from(signature, 'base64url');
      const expected = seal(`${head}.${body}`);
      if (given.length !== expected.length || !timingSafeEqual(given, expected)) return undefined;
      const claims: unknown = JSON.parse(Buffer.from(body, 'base64url').toString());
      if (!isObject(claims)) return undefined;
      return typeof claims.exp === 'number' && claims.exp * 1000 <= Date.now() ? undefined : claims;
    },
  };
};

const SECRET_BYTES = 32;

/** Lies beside the data, readable by its owner alone: whoever has it can sign in as anybody. */
export const loadSecret = (dataFolder: string): Buffer => {
  const file = join(dataFolder, 'token.secret');
  const stored = existsSync(file) ? readFileSync(file) : undefined;
  if (stored?.length === SECRET_BYTES) return stored;
  const secret = randomBytes(SECRET_BYTES);
  writeFileSync(file, secret, { mode: 0o600 });
  return secret;
};
