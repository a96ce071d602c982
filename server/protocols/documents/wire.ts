import { Fault, STATUS } from '../../store/documents/fault';
import type { StoredDocument } from '../../store/documents/query';

export const formatTime = (time: number) => new Date(time).toISOString();

/** Names carry the project that the client asked for: the data are the same under each. */
export const formatDocument = (root: string, { path, fields, created, updated }: StoredDocument) => ({
  name: `${root}/${path}`,
  fields,
  createTime: formatTime(created),
  updateTime: formatTime(updated),
});

/** The text that a later listener sends back to be told only of what is new. */
export const formatToken = (time: number) => Buffer.from(String(time)).toString('base64');
export const parseToken = (token: string) => Number(Buffer.from(token, 'base64').toString());

/**
 * What a failure looks like to the client. It repeats some requests for ever when it takes a failure for a
 * passing one, so what nobody expected counts as the request's own fault.
 */
export const formatFailure = (error: unknown) => {
  if (!(error instanceof Fault)) console.error('A document request failed', error);
  const status = error instanceof Fault ? error.status : 'INVALID_ARGUMENT';
  const message = error instanceof Fault ? error.message : 'The request could not be carried out.';
  return { code: STATUS[status][0], http: STATUS[status][1], status, message };
};
