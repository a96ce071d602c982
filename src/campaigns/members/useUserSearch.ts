/*
 * Decides what submitting the search does: a single match is selected, no match sends the text to
 * the server as a user name, and several matches do nothing. Both ways end in `select`, unless a
 * block or an existing membership stops them. The search text belongs to the caller, while
 * `searching` is kept here and spans the server call.
 */
import { useState } from 'react';
import { logEvent } from '../../core/analytics';
import { callableUserFindByUsername } from '../../core/callables';
import { handleServerError } from '../../core/serverErrors';
import { getUserId } from '../../core/store';
import { Toast } from '../../core/toast';
import { fsUserContacts, getContactBlockedData } from '../../data/app';
import { useTranslation } from '../../i18n';
import { say } from '../../platform/say';
import type { ChatContact } from './useChatContacts';

const getUserContact = (userId: string) =>
  fsUserContacts(getUserId() ?? '')
    .doc(userId)
    .get();

interface Search {
  search: string;
  setSearch: (text: string) => void;
  /** Those that match. */
  contacts: ChatContact[];
  members: readonly string[];
  isFull: boolean;
  select: (userId: string) => void;
}

/** Chooses the only contact that matches, or asks the server who has the user name. */
export const useUserSearch = ({ search, setSearch, contacts, members, isFull, select }: Search) => {
  const { t } = useTranslation();
  const [searching, setSearching] = useState(false);

  const selectContact = async ({ userId, name }: ChatContact) => {
    // The block is read before anything is chosen. When there is one, the search text stays as it
    // was.
    if (getContactBlockedData(await getUserContact(userId)).anyBlock)
      Toast.warning(t('client:campaign.addMembers.canNotAdd'));
    else {
      select(userId);
      setSearch('');
      say(t('client:campaign.addMembers.selected', { userName: name ?? '' }));
    }
  };
  const findUser = async () => {
    setSearching(true);
    try {
      const user = await callableUserFindByUsername({ username: search });
      logEvent('USER_SEARCH');
      if (!user) Toast.error(t('client:campaign.addMembers.noUserFound'));
      else if (members.includes(user.key)) Toast.warning(t('client:campaign.addMembers.alreadyInCampaign'));
      else {
        select(user.key);
        Toast.success(t('client:campaign.addMembers.selected', { userName: user.name ?? '' }));
      }
    } catch (error) {
      handleServerError(error, 'CampaignAddMembers onSearchSubmit');
    }
    // Reached after a failure too, since the catch above does not rethrow: the field is emptied
    // and the spinner ends either way.
    setSearch('');
    setSearching(false);
  };

  const submit = async () => {
    if (searching) return;
    // Two entries are enough to tell the cases apart: [] asks the server, [a] selects a, and [a,
    // b] waits for a longer text.
    const [contact, another] = contacts;
    if (isFull) Toast.warning(t('client:campaign.addMembers.membersLimitReached'));
    else if (!another) await (contact ? selectContact(contact) : findUser());
  };
  return { searching, submit };
};
