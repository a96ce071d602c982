/** Turns a message of the server, or a new one of the user's own, into the row that this device keeps. */

import isNil from 'lodash/isNil';
import omit from 'lodash/omit';
import omitBy from 'lodash/omitBy';
import buildConfig from '../../core/env';
import { getUserId } from '../../core/store';
import { MESSAGE_READ, MESSAGE_STATUS, MESSAGE_TYPES } from '../../data/app/messages';
import type { LocalMessage } from '../../data/app/records';
import type { DocRecord } from '../../data/refs/types';
import { t } from '../../i18n';
import { decryptMessage } from './decrypt';

const DROPPED = [
  'key',
  '_savedAt',
  '_updatedAt',
  '_createdAt',
  '_deletedAt',
  '_archived',
  '_deleted',
  'createdAt',
  'updatedAt',
  'build',
  'to',
  'toTimes',
  'transferred',
  'transferred2',
];

const getMessageText = (campaignId: string, messageId: string, text: unknown) => {
  try {
    return decryptMessage(campaignId, messageId, text, buildConfig.CAKE ?? '');
  } catch {
    return `\u26A0\uFE0F ${t('client:chat.message.errorProcessingMessage')}`;
  }
};

const getMessageType = ({ system, dice, character }: DocRecord) => {
  if (system) return MESSAGE_TYPES.SYSTEM;
  if (dice) return MESSAGE_TYPES.DICE;
  return character ? MESSAGE_TYPES.CHARACTER : MESSAGE_TYPES.PLAYER;
};

const getMessageRead = ({ player, seq }: DocRecord, readSeq: number | undefined) =>
  player !== getUserId() && readSeq !== undefined && Number(seq) <= readSeq
    ? MESSAGE_READ.READ
    : MESSAGE_READ.UNREAD;

/** Without its id. */
export type MessageRow = Partial<LocalMessage>;

/** `readSeq` is how far the user has read the chat. */
export const processMessage = (campaignId: string, record: DocRecord, readSeq?: number): MessageRow => {
  const { key, enc, text, origText, system, type, status, changedAt, updatedAt } = record;
  const decipher = (written: unknown) => (enc ? getMessageText(campaignId, key, written) : written);
  const row = {
    ...omit(record, DROPPED),
    text: decipher(text),
    origText: isNil(origText) ? undefined : decipher(origText),
    type: getMessageType(record),
    campaignId,
    system: system ? type : undefined,
    status: status ?? MESSAGE_STATUS.SYNC,
    read: getMessageRead(record, readSeq),
    adminRemoved: record._deleted,
    changedAt: changedAt ?? updatedAt,
    serverAt: updatedAt instanceof Date ? updatedAt.getTime() : undefined,
  };
  return omitBy(row, isNil);
};
