import type { MessageRecord } from '../../../src/messaging/permissions/messages';
import { erase, type Reader, serverTime } from '../cloud';
import { messagePath } from '../paths';
import { changes } from '../records';

interface StoredMessage extends MessageRecord {
  text?: string;
  to?: string[];
}

export const getMessage = async (reader: Reader, campaignId: string, messageId: string) =>
  (await reader.get(messagePath(campaignId, messageId))) as StoredMessage | undefined;

/** Devices follow changed messages by both times. */
export const changed = (data: object) => changes({ ...data, changedAt: serverTime, updatedAt: serverTime });

/** What was said is gone for good. */
export const emptied = { text: erase, origText: erase, media: erase, mediaType: erase };
