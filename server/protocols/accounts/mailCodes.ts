import { HOUR } from '../../../src/core/time';
import type { TextKey } from '../../../src/i18n/keys';
import { findLanguage, translate } from '../../../src/i18n/server';
import type { CodeKind } from '../../store/codes';
import { type Call, type Desk, emailOf, newPasswordOf, reclaim, textOf, withPassword } from './desk';
import { hashPassword } from './passwords';
import { refuse } from './refuse';

interface Mail {
  kind: CodeKind;
  /** Tells the page behind the link what to do. */
  mode: string;
  lasts: number;
  subject: TextKey;
  text: TextKey;
}

const MAILS: Record<string, Mail> = {
  VERIFY_EMAIL: {
    kind: 'VERIFY_EMAIL',
    mode: 'verifyEmail',
    lasts: 72 * HOUR,
    subject: 'server:accounts.verifyEmail.subject',
    text: 'server:accounts.verifyEmail.text',
  },
  PASSWORD_RESET: {
    kind: 'PASSWORD_RESET',
    mode: 'resetPassword',
    lasts: HOUR,
    subject: 'server:accounts.resetPassword.subject',
    text: 'server:accounts.resetPassword.text',
  },
  VERIFY_AND_CHANGE_EMAIL: {
    kind: 'VERIFY_AND_CHANGE_EMAIL',
    mode: 'verifyAndChangeEmail',
    lasts: 72 * HOUR,
    subject: 'server:accounts.changeEmail.subject',
    text: 'server:accounts.changeEmail.text',
  },
};

/** The mail that proves its reader's address, in the language that this person chose, else in that of the device. */
export const writeMail = (
  desk: Desk,
  requestType: string,
  account: { uid: string; target: string },
  { continueUrl, deviceLanguage }: { continueUrl?: string; deviceLanguage?: string } = {},
) => {
  const mail = Object.hasOwn(MAILS, requestType) ? MAILS[requestType] : undefined;
  const { kind, mode, lasts, subject, text } = mail ?? refuse('INVALID_REQ_TYPE');
  const { id } = desk.codes.create({ ...account, kind, expiresAt: desk.now() + lasts });
  const lang = findLanguage(desk.languageOf(account.uid) ?? deviceLanguage);
  const query = new URLSearchParams({ mode, oobCode: id, lang });
  if (continueUrl) query.set('continueUrl', continueUrl);
  const link = `${desk.actionAddress()}?${query.toString()}`;
  return { subject: translate(lang, subject), text: `${translate(lang, text)}\n${link}`, link };
};

/** Mails with a link: verify an address, change it, choose a new password. */
export const mailCodeCalls = (desk: Desk): Record<string, Call> => {
  const { accounts, brake, codes, sessions } = desk;

  const open = (id: string | undefined) => {
    const code = id ? codes.get(id) : undefined;
    if (!code || code.kind === 'PHONE') return refuse('INVALID_OOB_CODE');
    if (code.expiresAt <= desk.now()) refuse('EXPIRED_OOB_CODE');
    const account = (code.uid && accounts.get(code.uid)) || refuse('USER_NOT_FOUND');
    if (account.disabled) refuse('USER_DISABLED');
    // The address was changed after the mail was sent.
    if (code.kind !== 'VERIFY_AND_CHANGE_EMAIL' && account.email !== code.target) refuse('INVALID_OOB_CODE');
    return { code, account };
  };

  return {
    'accounts:sendOobCode': async (body, deviceLanguage) => {
      const requestType = textOf(body, 'requestType') ?? '';
      const newEmail = emailOf(body, 'newEmail');
      const email = emailOf(body);
      const account =
        requestType === 'PASSWORD_RESET'
          ? accounts.byEmail(email ?? refuse('MISSING_EMAIL'))
          : (requestType === 'VERIFY_EMAIL' ? sessions.read : sessions.readRecent)(textOf(body, 'idToken'))
              .account;
      const { uid, email: known = refuse('MISSING_EMAIL') } = account ?? refuse('EMAIL_NOT_FOUND');
      if (requestType === 'VERIFY_AND_CHANGE_EMAIL' && !newEmail) refuse('MISSING_NEW_EMAIL');
      if (newEmail && accounts.byEmail(newEmail)) refuse('EMAIL_EXISTS');
      const target = newEmail ?? known;
      const continueUrl = textOf(body, 'continueUrl');
      const { subject, text } = writeMail(
        desk,
        requestType,
        { uid, target },
        { continueUrl, deviceLanguage },
      );
      await desk.outbox.mail({ to: target, subject, text });
      return { email: known };
    },

    /** Without a new password it only looks at the code. */
    'accounts:resetPassword': async body => {
      const id = textOf(body, 'oobCode');
      const { code, account } = open(id);
      const changes = code.kind === 'VERIFY_AND_CHANGE_EMAIL';
      const answer = {
        email: changes ? account.email : code.target,
        newEmail: changes ? code.target : undefined,
        requestType: code.kind,
      };
      if (body.newPassword === undefined) return answer;
      if (code.kind !== 'PASSWORD_RESET') refuse('INVALID_OOB_CODE');
      const password = await hashPassword(newPasswordOf(body, 'newPassword'));
      const { account: current } = open(id);
      const owned = current.emailVerified ? current : reclaim(current);
      accounts.save({ ...withPassword(owned, code.target, password), emailVerified: true });
      codes.removeKeys(current.uid);
      brake.release(current.uid);
      return answer;
    },

    /** Proves an address. The page behind the link may be loaded again. */
    'accounts:update': body => {
      const { code, account } = open(textOf(body, 'oobCode'));
      if (code.kind === 'PASSWORD_RESET') refuse('INVALID_OOB_CODE');
      const holder = accounts.byEmail(code.target);
      if (holder && holder.uid !== account.uid) refuse('EMAIL_EXISTS');
      codes.spend(code.id);
      accounts.save(withEmail(account, code.target, true));
      return { localId: account.uid, email: code.target, emailVerified: true };
    },
  };
};

/** The address of the password moves along. */
export const withEmail = <A extends ReturnType<Desk['sessions']['newAccount']>>(
  account: A,
  email: string,
  emailVerified: boolean,
): A => ({
  ...account,
  email,
  emailVerified,
  identities: account.identities.map(identity =>
    identity.providerId === 'password' ? { ...identity, rawId: email, email } : identity,
  ),
});
