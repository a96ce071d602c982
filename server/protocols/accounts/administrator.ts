import type { AccountRecord } from '../../store/accounts';
import {
  type Body,
  type Call,
  type Desk,
  emailOf,
  newPasswordOf,
  textOf,
  withIdentity,
  withPassword,
} from './desk';
import { withEmail, writeMail } from './mailCodes';
import { hashPassword } from './passwords';
import { describe, withoutProviders } from './profile';
import { refuse } from './refuse';

const listOf = (value: unknown) =>
  Array.isArray(value) ? value.filter(item => typeof item === 'string') : [];

/** What server libraries call with the administrator's token. Only tests let them in. */
export const administratorCalls = (desk: Desk): Record<string, Call> => {
  const { accounts, sessions } = desk;
  const find = (body: Body) => accounts.get(textOf(body, 'localId') ?? '') ?? refuse('USER_NOT_FOUND');

  const save = async (known: AccountRecord | undefined, body: Body) => {
    const email = emailOf(body);
    const password = body.password === undefined ? undefined : await hashPassword(newPasswordOf(body));
    const phoneNumber = textOf(body, 'phoneNumber');
    let account = known ?? {
      ...sessions.newAccount(),
      uid: textOf(body, 'localId') ?? sessions.newAccount().uid,
    };
    const isTaken = (holder: AccountRecord | undefined) => holder && holder.uid !== account.uid;
    if (email && isTaken(accounts.byEmail(email))) refuse('EMAIL_EXISTS');
    if (phoneNumber && isTaken(accounts.byPhone(phoneNumber))) refuse('PHONE_NUMBER_EXISTS');

    account = withoutProviders(account, body.deleteProvider);
    if (email) account = withEmail(account, email, false);
    if (password) account = withPassword(account, account.email ?? refuse('MISSING_EMAIL'), password);
    if (phoneNumber) {
      account = { ...account, phoneNumber };
      account.identities = withIdentity(account, { providerId: 'phone', rawId: phoneNumber, phoneNumber });
    }
    const removed = listOf(body.deleteAttribute);
    const disabled = body.disableUser ?? body.disabled;
    accounts.save({
      ...account,
      displayName: removed.includes('DISPLAY_NAME')
        ? undefined
        : (textOf(body, 'displayName') ?? account.displayName),
      photoUrl: removed.includes('PHOTO_URL') ? undefined : (textOf(body, 'photoUrl') ?? account.photoUrl),
      emailVerified: typeof body.emailVerified === 'boolean' ? body.emailVerified : account.emailVerified,
      disabled: typeof disabled === 'boolean' ? disabled : account.disabled,
    });
    return { localId: account.uid };
  };

  return {
    create: body => save(undefined, body),
    update: body => save(find(body), body),
    delete: body => {
      accounts.remove(find(body).uid);
      return {};
    },
    batchGet: () => ({
      users: accounts.list().map(account => ({ ...describe(account), disabled: account.disabled })),
    }),
    lookup: body => {
      const found = [
        ...listOf(body.localId).map(uid => accounts.get(uid)),
        ...listOf(body.email).map(email => accounts.byEmail(email.toLowerCase())),
        ...listOf(body.phoneNumber).map(number => accounts.byPhone(number)),
      ];
      return {
        users: found.flatMap(account =>
          account ? [{ ...describe(account), disabled: account.disabled }] : [],
        ),
      };
    },
    sendOobCode: body => {
      const { uid, email } = accounts.byEmail(emailOf(body) ?? '') ?? refuse('EMAIL_NOT_FOUND');
      const { link } = writeMail(desk, String(body.requestType), { uid, target: email ?? '' });
      return { email, oobLink: link };
    },
  };
};
