import type { Comparison } from '../../operations/cloud';
import type { Follow } from '../../operations/localFollowUps';
import type { Caller, Guard } from '../../rules/guard';
import { Fault } from '../../store/documents/fault';
import { listCertain, type Operator } from '../../store/documents/filter';
import { toPlain, valueToPlain } from '../../store/documents/plain';
import type { Query, StoredDocument } from '../../store/documents/query';
import { getField } from '../../store/documents/value';
import type { Change, Write } from '../../store/documents/write';
import { formatTime } from './wire';

/** Whose token it is; undefined when it is not valid. */
export type Verify = (token: string) => Caller | undefined;

export const DENIED = 'Missing or insufficient permissions.';

export const INVALID_TOKEN = 'The token is invalid or has run out.';

const identify = (verify: Verify, authorization: string | undefined) =>
  authorization ? verify(authorization.replace(/^Bearer /i, '')) : undefined;

export const isGood = (verify: Verify, authorization: string | undefined) => {
  const caller = identify(verify, authorization);
  return !!caller && !caller.stranger;
};

const COMPARISONS: Record<Operator, Comparison> = {
  EQUAL: '==',
  NOT_EQUAL: '!=',
  LESS_THAN: '<',
  LESS_THAN_OR_EQUAL: '<=',
  GREATER_THAN: '>',
  GREATER_THAN_OR_EQUAL: '>=',
  IN: 'in',
  NOT_IN: 'not-in',
  ARRAY_CONTAINS: 'array-contains',
  ARRAY_CONTAINS_ANY: 'array-contains-any',
};

/** Puts every request of one caller before the rules. */
export interface Access {
  caller?: Caller;
  mayRead(path: string, document: StoredDocument | undefined): boolean;
  mayQuery(query: Query): boolean;
  /** Throws when the write is refused. */
  checkWrite(write: Write, before: StoredDocument | undefined, after: StoredDocument | undefined): void;
  /** What the server adds to the caller's writes. */
  follow(writes: Write[], changes: Change[]): Write[];
}

export const createAccess = (
  { guard, verify, follow }: { guard: Guard; verify: Verify; follow?: Follow },
  authorization: string | undefined,
): Access => {
  const caller = identify(verify, authorization);
  // The client answers this by renewing its token; as a stranger it would only be refused.
  if (authorization && !caller) throw new Fault('UNAUTHENTICATED', INVALID_TOKEN);
  const mayAll = caller?.administrator === true;
  const mayRead: Access['mayRead'] = (path, document) =>
    mayAll || guard.readDocument(caller, path, document && toPlain(document.fields));

  return {
    caller,
    mayRead,
    mayQuery: query => {
      if (mayAll) return true;
      const { parent, collection, group, filter } = query;
      if (collection === undefined) return false;
      return guard.queryDocuments(caller, {
        from: parent && !group ? `${parent}/${collection}` : collection,
        group,
        where: listCertain(filter).map(({ field, operator, value }) => [
          field.path.join('.'),
          COMPARISONS[operator],
          valueToPlain(value),
        ]),
      });
    },
    checkWrite: (write, before, after) => {
      if (mayAll) return;
      const allowed =
        write.kind === 'verify'
          ? mayRead(write.path, before)
          : guard.writeDocument(caller, {
              path: write.path,
              before: before && toPlain(before.fields),
              after: after && toPlain(after.fields),
              fields: namedFields(write, before),
              stamped: stampedFields(write, after),
            });
      if (!allowed) throw new Fault('PERMISSION_DENIED', DENIED);
    },
    follow: (writes, changes) => {
      if (!follow || !caller || mayAll) return [];
      const named = (path: string, before?: StoredDocument) =>
        writes.flatMap(write => (write.path === path ? namedFields(write, before) : []));
      return follow(
        caller.uid,
        changes.map(change => ({ ...change, fields: named(change.path, change.before) })),
      );
    },
  };
};

/** Only what the document holds in the end counts: a later transform may have changed the time again. */
const stampedFields = ({ transforms }: Write, after: StoredDocument | undefined) =>
  transforms
    .filter(
      ({ kind, path }) =>
        kind === 'time' &&
        after &&
        getField(after.fields, path)?.timestampValue === formatTime(after.updated),
    )
    .map(({ path }) => path.join('.'));

/** A replacement also touches the fields that it leaves out. */
const namedFields = ({ mask, fields, transforms }: Write, before: StoredDocument | undefined) => {
  const written = mask?.map(path => path.join('.')) ?? [
    ...Object.keys(before?.fields ?? {}),
    ...Object.keys(fields),
  ];
  return [...new Set([...written, ...transforms.map(({ path }) => path.join('.'))])];
};
