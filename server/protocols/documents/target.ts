import { invalid } from '../../store/documents/fault';
import { isInScope, matches, type Query, type StoredDocument } from '../../store/documents/query';
import { readQuery } from './readQuery';
import { readCount, readDocumentPath, readList, readObject, readPath, readText } from './readValue';
import { parseToken } from './wire';

/** Something that a client listens to. */
export interface Target {
  id: number;
  /** Documents by their path, or a query. */
  paths?: ReadonlySet<string>;
  query?: Query;
  /** The same text for everybody who asks the same. */
  question: string;
  /** The present results of a query with a limit, with their times: one that comes in pushes another out. */
  held?: Map<string, number>;
}

export const isLimited = ({ query }: Target) => query?.limit !== undefined || !!query?.offset;

export const covers = ({ paths, query }: Target, path: string) =>
  paths ? paths.has(path) : !!query && isInScope(query, path);

export const includes = ({ paths, query }: Target, document: StoredDocument | undefined) =>
  !!document && (paths ? paths.has(document.path) : !!query && matches(query, document));

export const readTarget = (sent: unknown) => {
  const { targetId, documents, query, resumeToken, readTime } = readObject(sent, 'addTarget');
  const id = readCount(targetId, 'targetId');
  if (!id) throw invalid('A target needs a number.');
  const target: Target = { id, question: JSON.stringify(query) };
  if (documents) {
    const names = readList(readObject(documents, 'documents').documents, 'documents');
    target.paths = new Set(names.map(readDocumentPath));
  } else {
    const { parent, structuredQuery } = readObject(query, 'query');
    target.query = readQuery(readPath(parent), structuredQuery);
  }
  const since = resumeToken
    ? parseToken(readText(resumeToken, 'resumeToken'))
    : readTime
      ? Date.parse(readText(readTime, 'readTime'))
      : undefined;
  return { target, since };
};
