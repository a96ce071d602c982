/** The message is one of the codes that the client turns into "auth/…"; text after " : " becomes its message. */
export class AccountError extends Error {}

export const refuse = (code: string): never => {
  throw new AccountError(code);
};
