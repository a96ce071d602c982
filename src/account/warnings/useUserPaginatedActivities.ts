import { useMemo } from 'react';
import { getUserId } from '../../core/store';
import { useCollectionPaginated } from '../../data/app/cloud';
import { fsUserActivities } from '../../data/app/references';
import { DIRECTION, META_FIELDS } from '../../data/db/vocabulary';

/** What the moderators have told the user, newest first. It is read page by page and does not follow later news. */
export const useUserPaginatedActivities = () => {
  const me = getUserId() ?? '';
  return useCollectionPaginated(
    useMemo(() => fsUserActivities(me).orderBy(META_FIELDS.CREATED_AT, DIRECTION.DESCENDING), [me]),
  );
};
