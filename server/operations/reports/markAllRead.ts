import { ACTIVITY, USERS } from '../../../src/core/paths';
import type { Operation } from '../cloud';
import { changes } from '../records';

/** More than one transaction bears would be a user whom nobody wants to keep. */
const MOST = 400;

/** The app reads the list again as soon as this answers. */
export const markAllRead: Operation = ({ cloud, uid }) =>
  cloud.transaction(async transaction => {
    const unread = await transaction.query({
      from: `${USERS}/${uid}/${ACTIVITY}`,
      where: [['unread', '==', true]],
      limit: MOST,
    });
    for (const { path } of unread) transaction.update(path, changes({ unread: false }));
  });
