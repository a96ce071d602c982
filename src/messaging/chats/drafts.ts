/**
 * What stands in the inputs of chats, and in whose voice. A draft is written into the chat's record while it is typed; a
 * page that goes has no time for that, and leaves behind what the records lack. A text that was sent stays a draft until
 * its message is stored, under an id that was chosen before: whoever finds the draft again knows which of the two it is.
 */
import isEmpty from 'lodash/isEmpty';
import pickBy from 'lodash/pickBy';
import throttle from 'lodash/throttle';
import { catchInternalError } from '../../core/errors';
import { generateFirestoreId } from '../../core/ids';
import { SECOND } from '../../core/time';
import { fsMessages } from '../../data/app';
import type { KeyValueStorage, OnPageHide } from '../../platform/contracts';
import { onPageHide as onAppHide } from '../../platform/pageHide';
import { storage as appStorage } from '../../platform/storage';
import { tabId } from '../../platform/tabId';
import { sendMessageText } from '../queue/sending';
import { storeDraft, updateChatData } from './chatDataRecord';
import { createLeftInputs, type Fields, type LeftInput } from './leftInputs';
import { fsChatData } from './references';

const SAVE_MS = 2 * SECOND;

interface Draft {
  text: string;
  /** By the ids of the messages that they become. */
  sending: Map<string, string>;
  save: ReturnType<typeof throttle>;
}

/** What a page left behind; texts that have become messages meanwhile are none any more. */
const getText = async ({ text, sending = [] }: LeftInput) => {
  const stored = await fsMessages.getList(sending.map(([id]) => id));
  const lost = sending.filter((_, i) => !stored[i]).map(([, sent]) => sent);
  return [...lost, text].filter(Boolean).join('\n');
};

export const createDrafts = (
  storage: KeyValueStorage,
  onPageHide: OnPageHide,
  send: (...message: Parameters<typeof sendMessageText>) => Promise<unknown> = sendMessageText,
  tab = tabId,
) => {
  /** Those that their records do not hold yet. */
  const unsaved = new Map<string, Draft>();
  const unsavedFields = new Map<string, Fields>();
  /** What the records held when this tab last read or wrote them. */
  const seen = new Map<string, string>();
  const leftInputs = createLeftInputs(storage);

  /** What the records lack. */
  const getLeft = (chatId: string): LeftInput | undefined => {
    const draft = unsaved.get(chatId);
    const fields = unsavedFields.get(chatId);
    if (!draft && !fields) return undefined;
    const text = draft && { text: draft.text, sending: [...draft.sending], seen: seen.get(chatId) };
    return { ...text, ...fields };
  };
  const updateLeft = (...chatIds: string[]) =>
    leftInputs.leave(tab, new Map(chatIds.map(chatId => [chatId, getLeft(chatId)])));

  const store = async (chatId: string, text: string) => {
    await storeDraft(chatId, text, seen.get(chatId), tab);
    seen.set(chatId, text);
  };
  const write = async (chatId: string) => {
    const draft = unsaved.get(chatId);
    if (!draft || draft.sending.size > 0) return;
    const { text } = draft;
    await store(chatId, text);
    if (unsaved.get(chatId) !== draft || draft.text !== text || draft.sending.size > 0) return;
    unsaved.delete(chatId);
    await updateLeft(chatId);
  };
  const writeFields = async (chatId: string, fields: Fields) => {
    await updateChatData(chatId, fields);
    const newer = pickBy(unsavedFields.get(chatId), (value, name) => value !== fields[name as keyof Fields]);
    if (isEmpty(newer)) unsavedFields.delete(chatId);
    else unsavedFields.set(chatId, newer);
    await updateLeft(chatId);
  };

  const open = (chatId: string) => {
    const known = unsaved.get(chatId);
    if (known) return known;
    const save = () => void write(chatId).catch(catchInternalError(`save draft ${chatId}`));
    const draft: Draft = {
      text: '',
      sending: new Map(),
      save: throttle(save, SAVE_MS, { leading: false }),
    };
    unsaved.set(chatId, draft);
    return draft;
  };

  const saveNow = (draft: Draft) => {
    draft.save();
    draft.save.flush();
  };

  const forget = (chatId: string) => {
    unsaved.get(chatId)?.save.cancel();
    unsaved.delete(chatId);
    unsavedFields.delete(chatId);
  };

  onPageHide(() => {
    const chatIds = new Set([...unsaved.keys(), ...unsavedFields.keys()]);
    if (chatIds.size === 0) return;
    updateLeft(...chatIds).catch(catchInternalError('leave drafts'));
    for (const draft of unsaved.values()) saveNow(draft);
  });

  return {
    /** Called with every change of the text. An emptied input is saved at once. */
    saveDraft: (chatId: string, text: string) => {
      const draft = open(chatId);
      draft.text = text;
      if (text) draft.save();
      else saveNow(draft);
    },

    /** What else belongs to the input. */
    saveChatFields: (chatId: string, fields: Fields) => {
      unsavedFields.set(chatId, { ...unsavedFields.get(chatId), ...fields });
      writeFields(chatId, fields).catch(catchInternalError(`save chat fields ${chatId}`));
    },

    /** For a chat that is left. */
    flushDraft: (chatId: string) => void unsaved.get(chatId)?.save.flush(),

    /** For who reads the records. */
    saveDrafts: () => Promise.all(Array.from(unsaved.keys(), write)),

    /** Sends what stands in a chat's input, which may then be emptied. If that fails, the text belongs back there. */
    sendDraft: async (chatId: string, text: string, character?: string | null) => {
      const id = generateFirestoreId();
      const draft = open(chatId);
      draft.sending.set(id, text);
      try {
        await send(chatId, text, character, id);
      } finally {
        draft.sending.delete(id);
        saveNow(draft);
      }
    },

    /** The text with which a chat's input begins. */
    readDraft: async (chatId: string) => {
      const draft = unsaved.get(chatId);
      if (draft) return draft.text;
      for (const { tab: writer, input, remove } of await leftInputs.find(chatId)) {
        const { text, sending, seen: seenThere, ...fields } = input;
        if (text !== undefined) await storeDraft(chatId, await getText({ text, sending }), seenThere, writer);
        if (!isEmpty(fields)) await updateChatData(chatId, fields);
        await remove();
      }
      const { message = '', unseen, status } = (await fsChatData.doc(chatId).get()) ?? {};
      // While a message is edited, its text stands there.
      const found = status ? message : (unseen?.[tab] ?? message);
      seen.set(chatId, found);
      return found;
    },

    /** For a chat that is deleted from this device. */
    forgetDraft: async (chatId: string) => {
      forget(chatId);
      await leftInputs.forget(chatId);
    },

    /** For the logout. */
    forgetAllDrafts: async () => {
      for (const chatId of [...unsaved.keys(), ...unsavedFields.keys()]) forget(chatId);
      await leftInputs.forgetAll();
    },
  };
};

export const {
  saveDraft,
  saveDrafts,
  saveChatFields,
  flushDraft,
  sendDraft,
  readDraft,
  forgetDraft,
  forgetAllDrafts,
} = createDrafts(appStorage, onAppHide);
