/*
 * Draws the contacts it is given as rows that can be selected and passes the caller's `onToggle`
 * on to them. It keeps no selection of its own: the contacts come in already matched to the
 * search, and whether a row is a member or selected is looked up by user id as it is drawn. The
 * live meta goes to the data handler together with the texts for an empty result.
 */
import type { LiveMeta } from '../../data/accessors/useListener';
import { useTranslation } from '../../i18n';
import { DataHandlerView } from '../../ui/data-handler';
import { FlatList, SectionTitle, Text, View } from '../../ui/kit';
import { useFoundAloud } from '../../ui/useFoundAloud';
import { ContactItem } from './ContactItem';
import type { ChatContact } from './useChatContacts';

interface Props {
  contacts: ChatContact[];
  meta: LiveMeta;
  /** What the user looks for. */
  search: string;
  members: readonly string[];
  selected: readonly string[];
  isFull: boolean;
  onToggle: (userId: string) => void;
}

export function ContactsList({ contacts, meta, search, members, selected, isFull, onToggle }: Props) {
  const { t } = useTranslation();
  // While the chats load the count is undefined, not 0, so an unfinished list is not reported as a
  // search that found nothing.
  useFoundAloud(search, meta.loading ? undefined : contacts.length);
  const name = (category?: 'h4') => (
    <Text category={category} status="info">
      {search}
    </Text>
  );
  const empty = search
    ? {
        emptyTitle: t('client:contactList.addToCampaign', { searchString: name('h4') }),
        emptyText: t('client:contactList.noContactsFound', { searchString: name() }),
      }
    : { emptyTitle: t('client:contactList.noContacts'), emptyText: t('client:contactList.empty') };
  // A FlatList does not redraw its rows for values outside `data`, so the members, the selection
  // and `isFull` go in as `extraData`. Without it a toggled row would keep its old look.
  return (
    <View flex>
      <DataHandlerView data={contacts} meta={meta} customProps={{ noIcon: true, ...empty }}>
        <View mh={15} mt={16} mb={4}>
          <SectionTitle>{t('client:contactList.header')}</SectionTitle>
        </View>
        <FlatList
          flex
          data={contacts}
          keyExtractor={({ key }) => key}
          keyboardShouldPersistTaps="handled"
          extraData={[members, selected, isFull]}
          renderItem={({ item: { userId } }) => (
            <ContactItem
              userId={userId}
              isMember={members.includes(userId)}
              selected={selected.includes(userId)}
              isFull={isFull}
              onToggle={onToggle}
            />
          )}
        />
      </DataHandlerView>
    </View>
  );
}
