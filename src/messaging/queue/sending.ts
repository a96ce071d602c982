/** What the user writes becomes a row that waits for the message queue. Nothing here talks to the server. */
import { getSyncTimestamp } from '../../core/clock';
import { MESSAGE_STATUS } from '../../core/constants';
import { generateFirestoreId } from '../../core/ids';
import { getUserId } from '../../core/store';
import { fsMessages, MESSAGE_MEDIA_TYPES } from '../../data/app/messages';
import type { LocalMessage, UserCampaign } from '../../data/app/records';
import { DIRECTION, OP } from '../../data/db/vocabulary';
import { getCampaign } from '../chats/campaigns';
import { fsCampaignsCharacters, fsCampaignsSheetTemplates } from '../chats/references';
import { currentUserCampaignCrud } from '../chats/userCampaigns';
import { processMessage } from '../messages/process';
import { setMessages } from '../messages/store';
import { isCharacter } from '../senders/codes';
import { prepareText } from '../text/escaping';
import { haveAttributes, haveMacros } from '../text/markers';
import { processAttributes, processMacros } from '../text/substitution';
import { createTurns } from '../turns';
import { showWhile } from './underway';

/** Messages that wait are numbered from here on, behind all that the server has numbered. */
export const BASE_RESERVED_SEQ = 1_000_000_000;

/** What the server is sent of a new message; the queue adds the rest. */
interface MessageData {
  /** As written, not escaped. */
  text?: string;
  media?: string;
  mediaType?: number;
  /** The sender code; none for the user. */
  character?: string;
  tutorial?: string;
}

/** The number of a new message. An edit that waits keeps its own, which the server gave it long ago. */
export const getNextPendingSeq = async (campaignId: string) => {
  const [last] = await fsMessages
    .where('campaignId', OP.EQUAL, campaignId)
    .where('status', OP.EQUAL, MESSAGE_STATUS.PENDING)
    .orderBy('seq', DIRECTION.DESCENDING)
    .limit(1)
    .get();
  return Math.max(last?.seq ?? 0, BASE_RESERVED_SEQ) + 1;
};

/** Puts in what macros stand for and, when a character speaks, the values of its sheet. */
export const replaceMessageFields = async (
  campaignId: string,
  written: string,
  character?: string | null,
) => {
  let text = written.trim();
  if (haveMacros(text)) {
    const campaign = await getCampaign(campaignId);
    const own: UserCampaign | undefined = await currentUserCampaignCrud(campaignId).get();
    text = processMacros(text, campaign, own);
  }
  if (character && isCharacter(character) && haveAttributes(text)) {
    const template = await fsCampaignsSheetTemplates(campaignId).doc(campaignId).get();
    const speaker = await fsCampaignsCharacters(campaignId).doc(character).get();
    // What characters carry can be used before the campaign has a sheet.
    text = processAttributes(text, template?.sheetTemplate ?? [], speaker?.sheet, speaker?.inventory);
  }
  return text;
};

const storeMessage = async (campaignId: string, given: MessageData, key = generateFirestoreId()) => {
  const [seq, campaign] = await Promise.all([getNextPendingSeq(campaignId), getCampaign(campaignId)]);
  const tutorial = campaign?.protected?.tutorial;
  const now = getSyncTimestamp();
  const serverData: MessageData = { ...given, ...(tutorial && { tutorial }) };
  const record = {
    ...serverData,
    key,
    campaignId,
    seq,
    serverData,
    text: prepareText(given.text),
    player: getUserId(),
    sTime: now,
    changedAt: now,
    status: MESSAGE_STATUS.PENDING,
  };
  const shown = { ...processMessage(campaignId, record), key } as LocalMessage;
  await showWhile(shown, setMessages([record]));
  return key;
};

/** A message with a long macro must not be passed by the next one. */
const inTurn = createTurns();

/** Gives the new message's id. */
export const sendMessage = (campaignId: string, data: MessageData = {}) =>
  inTurn(campaignId, () => storeMessage(campaignId, data));

/** With an id, that becomes the message's. */
export const sendMessageText = (campaignId: string, text: string, character?: string | null, id?: string) =>
  inTurn(campaignId, async () =>
    storeMessage(
      campaignId,
      {
        text: await replaceMessageFields(campaignId, text, character),
        ...(character && { character }),
      },
      id,
    ),
  );

/** The picture comes as a data URL. */
export const sendMessageImage = (campaignId: string, media: string, character?: string | null) =>
  sendMessage(campaignId, { media, mediaType: MESSAGE_MEDIA_TYPES.IMAGE, ...(character && { character }) });
