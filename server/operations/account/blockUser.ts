import { ERROR_CODES } from '../../../src/core/errorCodes';
import { USER_CONTACTS_FIELDS } from '../../../src/core/fields';
import { flag, id, readArgs } from '../args';
import { type Data, erase, type Operation, Refusal, serverTime } from '../cloud';
import { blockNode, contactPath } from '../paths';
import { changes, newRecord } from '../records';
import { getUser } from '../users';

const { PROTECTED_BLOCKED, PROTECTED_BLOCKED_ME } = USER_CONTACTS_FIELDS;

/**
 * Both users have a record of the other, and each says who blocked whom. A lifted block leaves no value behind:
 * devices store the field as a text, and the text "false" would count as blocked.
 */
export const blockUser: Operation = async ({ cloud, uid }, args) => {
  const { userId, block } = readArgs(args, { userId: id, block: flag });
  if (userId === uid) throw new Refusal('failed-precondition', ERROR_CODES.ZUND_SAME_USER);
  if (block && !(await getUser(cloud, userId))) throw new Refusal('not-found', ERROR_CODES.ZUND_NOT_FOUND);

  const sides: [path: string, field: string][] = [
    [contactPath(uid, userId), PROTECTED_BLOCKED],
    [contactPath(userId, uid), PROTECTED_BLOCKED_ME],
  ];
  await cloud.transaction(async transaction => {
    const records = await Promise.all(sides.map(([path]) => transaction.get(path)));
    sides.forEach(([path, field], i) => {
      const record = records[i];
      const isBlocked = !!(record?.protected as Data | undefined)?.[field];
      // A repeated call must not move the time of the block, which is that of the record's last change.
      if (isBlocked === block) return;
      const data = { protected: { [field]: block ? serverTime : erase } };
      transaction.set(path, record ? changes(data) : newRecord(data), true);
    });
  });
  // What the access rules ask. A repeated call mends it, should it have been lost.
  await cloud.realtime.update({ [blockNode(uid, userId)]: block || null });
};
