/*
 * Shows a search field above a list of options and, where the parameters ask for them, chips of
 * what is chosen and buttons to clear or confirm. The search text belongs to the parent: typing
 * goes up through `onSearch`, and the matching options come back in `data`. Ticks are kept apart
 * from the search by `useOptionSelection`, so an option stays chosen while its row is hidden. With
 * `multi` a press only changes the pending keys until they are confirmed; without it the first
 * press finishes.
 */
import { type NavigationProp, type ParamListBase, useNavigation } from '@react-navigation/native';
import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { type View as PlatformView, StyleSheet, type TextInput } from 'react-native';
import { isWeb } from '../../../core/env';
import { useTranslation } from '../../../i18n';
import { DataHandlerView } from '../../data-handler';
import { Form } from '../../form';
import { Button } from '../../kit/Button';
import { HeaderSaveButton } from '../../kit/HeaderSaveButton';
import { Icon } from '../../kit/Icon';
import { moveFocusWithArrows } from '../../kit/keys';
import { FlatList } from '../../kit/lists';
import { canHover } from '../../kit/pointer';
import { Screen } from '../../kit/Screen';
import { checkIsTypedAhead, letLettersSearch } from '../../kit/typeAhead';
import { View } from '../../kit/View';
import { useFoundAloud } from '../../useFoundAloud';
import { CLEAR, type ListOption } from '../options';
import type { ListSelectorParams } from '../state';
import { ListSelectorItem } from './ListSelectorItem';
import { SelectedData } from './SelectedData';
import { useFoundByKeys } from './useFoundByKeys';
import { useOptionSelection } from './useOptionSelection';

interface Props {
  field: string;
  params: ListSelectorParams;
  /** The options to show. */
  data?: readonly ListOption[];
  /** All options, for the titles of those that a search hides. */
  unfilteredData?: readonly ListOption[];
  loading?: boolean;
  error?: unknown;
  /**
   * Offered only while `error` is set.
   */
  onRetry?: () => void;
  /** What is searched for at the moment. */
  sought: string;
  onSearch: (text: string) => void;
}

/**
 * Option keys may be numbers, but the list wants strings. A key 1 beside a key '1' would therefore
 * give two rows the same identity.
 */
const getKey = ({ key }: ListOption) => String(key);

// One stop for Tab, however long the list is; the arrow keys move inside it.
const LISTBOX: object = isWeb ? { role: 'listbox', tabIndex: 0, ...moveFocusWithArrows } : {};
/**
 * Kept apart from `LISTBOX` because only lists with `multi` carry it. Enter in the search reads
 * this attribute to avoid unticking the row it has found.
 */
const SEVERAL: object = isWeb ? { 'aria-multiselectable': true } : {};
/**
 * Takes the inner list out of the Tab order, where it could otherwise be a second stop beside the
 * listbox around it.
 */
const INSIDE: object = isWeb ? { tabIndex: -1 } : {};

export function ListSelectorOptions({
  field,
  params,
  data,
  unfilteredData = [],
  loading,
  error,
  onRetry,
  sought,
  onSearch,
}: Props) {
  const { multi, editScreenName, borderStyle, headerTitle, searchRequired, cleanSelection } = params;
  const { t } = useTranslation();
  const navigation = useNavigation<NavigationProp<ParamListBase>>();

  const { pending, isFull, toggle, pick, finish } = useOptionSelection(field, params);

  // While there is no settled answer the count is `undefined`, which keeps it distinct from 0, the
  // count of a search that found nothing.
  useFoundAloud(sought, loading || error ? undefined : data?.length);

  // The screen below keeps the browser's focus until it is out of sight.
  const list = useRef<PlatformView>(null);
  const search = useRef<TextInput>(null);
  const steerSearch = useFoundByKeys(list);
  // Decided at the first render and then fixed, so that the starting place of the focus cannot
  // change while the screen is in use.
  const [beginsWithSearch] = useState(() => !!searchRequired || checkIsTypedAhead());
  // Counts all options and not the filtered ones; otherwise a search without results would flip
  // this value and run the effect below again.
  const hasOptions = unfilteredData.length > 0;
  // When options load late, `hasOptions` turns true on their arrival and the list takes the focus
  // then. If the user is already searching it does not, since that would pull the focus away in
  // the middle of typing.
  useEffect(() => {
    if (isWeb && !beginsWithSearch && hasOptions && !sought) list.current?.focus();
    // oxlint-disable-next-line react/exhaustive-deps -- as the options come, and not when a search is emptied
  }, [beginsWithSearch, hasOptions]);

  // A layout effect, so the header is set before the screen is painted. The plus button goes to
  // the same screen as a row's pencil but sends no `key`, which is what tells adding from editing.
  useLayoutEffect(() => {
    navigation.setOptions({
      title: headerTitle ?? t('client:template.listSelector.title'),
      headerRight: () =>
        editScreenName ? (
          <HeaderSaveButton
            noLabel
            icon="plus-outline"
            accessibilityLabel={t('shared:common.add')}
            onPress={() => navigation.navigate(editScreenName, { listSelector: true })}
          />
        ) : null,
    });
  }, [navigation, headerTitle, editScreenName, t]);

  // Handed on only while something is sought, so a list that is empty before any search does not
  // speak of a failed one.
  const notFound = {
    emptyTitle: t('client:template.listSelector.notFoundTitle'),
    emptyText: t('client:template.listSelector.notFoundText'),
  };
  // `extraData` tells the list that ticks have changed, which `data` does not show. In the footer,
  // clear does more than empty the ticks: it hands over `CLEAR` and closes the screen at once,
  // just as confirm does with the pending keys, even when there are none.
  return (
    <Screen level="1" {...(isWeb && letLettersSearch(() => search.current?.focus()))}>
      <View ph={15} pv={5}>
        <Form.Search
          ref={search}
          of={headerTitle}
          borderStyle={borderStyle}
          trim={false}
          autoFocus={beginsWithSearch}
          // On a phone its key closes the keyboard, which covers what was found.
          onKeyPress={isWeb && canHover() ? steerSearch : undefined}
          onChangeText={text => onSearch(String(text))}
          accessoryRight={
            <View center style={layout.sign}>
              <Icon name="search-outline" size={20} />
            </View>
          }
        />
      </View>
      <DataHandlerView
        data={data}
        meta={{ loading, error }}
        refetch={error ? onRetry : undefined}
        alwaysShowLoading
        customProps={sought ? notFound : undefined}
      >
        {multi && (
          <SelectedData selectedKey={pending} data={unfilteredData} onRemoveItem={({ key }) => toggle(key)} />
        )}
        <View
          {...LISTBOX}
          {...(multi && SEVERAL)}
          ref={list}
          aria-label={headerTitle}
          flex
          style={layout.list}
        >
          <FlatList
            {...INSIDE}
            flex
            data={data}
            keyExtractor={getKey}
            extraData={pending}
            keyboardShouldPersistTaps="handled"
            renderItem={({ item }) => {
              // A full list switches off only the rows that are not ticked. With a limit of 3 and
              // three keys pending, a fourth row is disabled, while the three can still be
              // unticked to make room.
              const isSelected = pending.includes(item.key);
              return (
                <ListSelectorItem
                  item={item}
                  selected={isSelected}
                  multi={multi}
                  editScreenName={editScreenName}
                  navigation={navigation}
                  onItemSelected={pick}
                  disabled={isFull && !isSelected}
                />
              );
            }}
          />
        </View>
      </DataHandlerView>
      {(multi || cleanSelection) && (
        <View row justify={multi ? 'space-between' : 'center'} ph={10} pv={5}>
          <Button appearance="ghost" status="danger" onPress={() => finish(CLEAR)}>
            {t('client:template.listSelector.clear')}
          </Button>
          {multi && (
            <Button appearance="ghost" status="info" onPress={() => finish(pending)}>
              {t('client:template.listSelector.confirm')}
            </Button>
          )}
        </View>
      )}
    </Screen>
  );
}

const layout = StyleSheet.create({
  sign: { width: 42 },
  // The ring of the focus would be cut off outside.
  list: { outlineOffset: -2 },
});
