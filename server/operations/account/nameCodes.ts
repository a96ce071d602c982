import { DAY } from '../../../src/core/time';
import type { Found } from '../cloud';
import type { Sweep } from '../jobs';
import { changes } from '../records';
import { getUser } from '../users';
import { USERNAMES } from './usernames';

const PAGE = 500;

/** Writes the public code beside names that are older than this custom: else nobody finds their owners by it. */
export const nameCodes: Sweep = {
  every: 30 * DAY,
  run: async ({ cloud }) => {
    let page: Found[] = [];
    do {
      const after = page.length ? [page.at(-1)?.data.userId] : undefined;
      page = await cloud.query({ from: USERNAMES, orderBy: [['userId']], after, limit: PAGE });
      for (const { path, data } of page) {
        if (data.code) continue;
        const code = (await getUser(cloud, String(data.userId)))?.protected?.code;
        if (!code) continue;
        await cloud.transaction(async transaction => {
          // It may have been given up since, and taken by somebody else.
          if ((await transaction.get(path))?.userId === data.userId)
            transaction.update(path, changes({ code }));
        });
      }
    } while (page.length === PAGE);
  },
};
