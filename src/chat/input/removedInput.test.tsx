import { expect, it } from 'vitest';
import { getReasons, type Obstacles } from './RemovedInput';

it.each<[Obstacles, string[][]]>([
  [{ isDeleted: true }, [['cannotSendCampaign']]],
  [{ blocked: true, blockedMe: true }, [['youBlocked', 'cannotSendUser']]],
  [{ userIsDeleted: true, blockedMe: true }, [['notAvailable'], ['blockedYou', 'cannotSendUser']]],
  [{ isDeleted: false, noCampaignsInCommon: true }, [['campaignsInCommon']]],
])('says why nothing can be written: %j', (obstacles, texts) => {
  expect(getReasons(obstacles)).toEqual(texts);
});
