import { MINUTE } from '../../../src/core/time';
import { type Call, type Desk, textOf, withIdentity } from './desk';
import { refuse } from './refuse';

const LASTS = 10 * MINUTE;

/** Signing in with a number, or adding it to the account, by a code in a text message. */
export const phoneCalls = (desk: Desk): Record<string, Call> => {
  const { accounts, brake, codes, sessions } = desk;
  return {
    'accounts:sendVerificationCode': async body => {
      const phoneNumber = textOf(body, 'phoneNumber') ?? refuse('MISSING_PHONE_NUMBER');
      if (!/^\+[1-9]\d{5,14}$/.test(phoneNumber)) refuse('INVALID_PHONE_NUMBER : Invalid format.');
      // Each code bears few guesses, so there must not be many codes.
      if (!brake.isOpen(phoneNumber))
        refuse('TOO_MANY_ATTEMPTS_TRY_LATER : Too many codes. Try again later.');
      brake.count(phoneNumber);
      const { id, digits } = codes.create({
        kind: 'PHONE',
        target: phoneNumber,
        expiresAt: desk.now() + LASTS,
      });
      await desk.outbox.text({ to: phoneNumber, text: `${digits} is your verification code.` });
      return { sessionInfo: id };
    },

    'accounts:signInWithPhoneNumber': body => {
      const id = textOf(body, 'sessionInfo') ?? refuse('MISSING_SESSION_INFO');
      const digits = textOf(body, 'code') ?? refuse('MISSING_CODE');
      const sent = codes.get(id);
      if (sent?.kind !== 'PHONE') return refuse('INVALID_SESSION_INFO');
      if (sent.expiresAt <= desk.now()) refuse('SESSION_EXPIRED');
      if (!codes.matches(id, digits)) refuse('INVALID_CODE');

      const phoneNumber = sent.target;
      const idToken = textOf(body, 'idToken');
      const session = idToken ? sessions.read(idToken) : undefined;
      const holder = accounts.byPhone(phoneNumber);
      if (!holder && body.operation === 'REAUTH') refuse('USER_NOT_FOUND');
      codes.remove(id);
      brake.release(phoneNumber);
      // The client knows by the proof that the number belongs to another account.
      if (session && holder && holder.uid !== session.account.uid) return { temporaryProof: id, phoneNumber };

      const account = session?.account ?? holder ?? sessions.newAccount();
      const identities = withIdentity(account, { providerId: 'phone', rawId: phoneNumber, phoneNumber });
      const answer = sessions.open({ ...account, phoneNumber, identities }, 'phone', session?.signedInAt);
      return { ...answer, phoneNumber, isNewUser: !session && !holder };
    },
  };
};
