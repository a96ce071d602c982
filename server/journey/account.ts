import { createPerson } from './person';

/** The link in the newest mail to somebody. */
export const getMailLink = async (address: string, to: string) => {
  const mails = (await (await fetch(`${address}/outbox.json`)).json()) as { to: string; text: string }[];
  return /http\S+/.exec(mails.find(mail => mail.to === to)?.text ?? '')?.[0] ?? '';
};

export const followMailLink = async (address: string, to: string) => {
  const { status } = await fetch(await getMailLink(address, to));
  if (status !== 200) throw new Error(`The link in the mail to ${to} ends with ${status}`);
};

/** An account that has done all steps of the sign-up, with its own name as user name. Answers its id. */
export const createAccount = async (address: string, name: string) => {
  const person = await createPerson(address);
  const email = `${name}@example.org`;
  const uid = await person.signUp(email);
  await person.call('USER_INITIAL_SETUP', {
    name,
    username: name,
    terms: true,
    version: '1.0.0',
    locale: 'en',
  });
  await person.askForVerification();
  await followMailLink(address, email);
  await person.call('USER_CHECK_EMAIL_VERIFICATION');
  // Else the news page opens over the first screen.
  await person.writeNode(`usersPrivate/${uid}/lastWhatsNew2Ed`, '999.0.0');
  await person.leave();
  return uid;
};
