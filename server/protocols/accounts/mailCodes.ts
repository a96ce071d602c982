import { HOUR } from '../../../src/core/time';
import type { CodeKind } from '../../store/codes';
import { type Call, type Desk, emailOf, newPasswordOf, reclaim, textOf, withPassword } from './desk';
import { hashPassword } from './passwords';
import { refuse } from './refuse';

interface Mail {
  kind: CodeKind;
  /** Tells the page behind the link what to do. */
  mode: string;
  lasts: number;
  subject: string;
  text: string;
}

const MAILS: Record<string, Mail> = {
  VERIFY_EMAIL: {
    kind: 'VERIFY_EMAIL',
    mode: 'verifyEmail',
    lasts: 72 * HOUR,
    subject: 'Verify your e-mail address',
    text: 'Follow this link to verify your e-mail address:',
  },
  PASSWORD_RESET: {
    kind: 'PASSWORD_RESET',
    mode: 'resetPassword',
    lasts: HOUR,
    subject: 'Choose a new password',
    text: 'Follow this link to choose a new password:',
  },
  VERIFY_AND_CHANGE_EMAIL: {
    kind: 'VERIFY_AND_CHANGE_EMAIL',
    mode: 'verifyAndChangeEmail',
    lasts: 72 * HOUR,
    subject: 'Confirm your new e-mail address',
    text: 'Follow this link to use this e-mail address from now on:',
  },
};

/** The link of a mail that proves its reader's address. */
export const createMailLink = (
  desk: Desk,
  requestType: string,
  account: { uid: string; target: string },
  continueUrl?: string,
) => {
  const mail = Object.hasOwn(MAILS, requestType) ? MAILS[requestType] : undefined;
  const { kind, mode, lasts, subject, text } = mail ?? refuse('INVALID_REQ_TYPE');
  const { id } = desk.codes.create({ ...account, kind, expiresAt: desk.now() + lasts });
  const query = new URLSearchParams({ mode, oobCode: id, ...(continueUrl && { continueUrl }) });
  return { subject, text, link: `${desk.actionAddress()}?${query.toString()}` };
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
    'accounts:sendOobCode': async body => {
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
      const mail = createMailLink(desk, requestType, { uid, target }, textOf(body, 'continueUrl'));
      await desk.outbox.mail({ to: target, subject: mail.subject, text: `${mail.text}\n${mail.link}` });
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

    /** Proves an address. */
    'accounts:update': body => {
      const { code, account } = open(textOf(body, 'oobCode'));
      if (code.kind === 'PASSWORD_RESET') refuse('INVALID_OOB_CODE');
      const holder = accounts.byEmail(code.target);
      if (holder && holder.uid !== account.uid) refuse('EMAIL_EXISTS');
      codes.remove(code.id);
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
