import { USER_CONTACTS_FIELDS } from '../../../src/core/fields';
import { CONTACTS } from '../../../src/core/paths';
import { DAY } from '../../../src/core/time';
import type { Data } from '../cloud';
import type { Sweep } from '../jobs';
import { blockNode } from '../paths';

const { PROTECTED_BLOCKED } = USER_CONTACTS_FIELDS;

/** Sets the node of a block that has none: it is older than these nodes, or its call stopped half way. */
export const blockMarks: Sweep = {
  every: DAY,
  run: async ({ cloud }) => {
    const blocks = await cloud.query({
      from: CONTACTS,
      group: true,
      where: [[`protected.${PROTECTED_BLOCKED}`, '>', new Date(0)]],
    });
    for (const { path, id } of blocks) {
      const [, userId = ''] = path.split('/');
      if (await cloud.realtime.get(blockNode(userId, id))) continue;
      // It may have been lifted since.
      const contact = await cloud.get(path);
      if ((contact?.protected as Data | undefined)?.[PROTECTED_BLOCKED])
        await cloud.realtime.update({ [blockNode(userId, id)]: true });
    }
  },
};
