/*
 * Lets the user pick which chats the list shows, as a form with a draft. The stored filters seed
 * local state on mount, pressing a row or its box changes that state alone, and Apply writes the
 * three fields back and then calls onApply, which the panel uses to close itself. Closing in
 * another way leaves the stored filters as they were.
 */
import { Fragment, useState } from 'react';
import { CHAT_TYPES, CHAT_USER_STATUS_FILTERS, type ChatType } from '../../core/chatEnums';
import { type TextName, useTranslation } from '../../i18n';
import { Button, Checkbox, HR, ListItem, Radio, Text, useTheme, View } from '../../ui/kit';
import { forPointers } from '../../ui/kit/keys';
import { useChatFiltersProperty } from './filters';

const { ARCHIVED, NOT_ARCHIVED } = CHAT_USER_STATUS_FILTERS;

/** One without a type asks for what the user has listed. */
const OPTIONS: readonly { title: TextName<'client:chatList.filters'>; icon: string; type?: ChatType }[] = [
  { title: 'myContacts', icon: 'message-circle', type: CHAT_TYPES.PRIVATE_CHAT },
  { title: 'myCampaigns', icon: 'map', type: CHAT_TYPES.CAMPAIGN },
  { title: 'askedToJoin', icon: 'moon', type: CHAT_TYPES.ATJ },
  { title: 'lookingForPlayers', icon: 'compass' },
];

/**
 * Serves both as the default for a missing type field and as the value Clear sets, so the two
 * yield the same array rather than a new one each time.
 */
const NO_TYPES: readonly ChatType[] = [];

/**
 * Gives a new array and leaves the old one alone, which React needs to see a change. With types
 * [a, b], toggling b gives [a] and toggling c gives [a, b, c].
 */
const toggleType = (types: readonly ChatType[], type: ChatType) =>
  types.includes(type) ? types.filter(other => other !== type) : [...types, type];

/** Nothing counts before it is applied. */
export function FilterOptions({ onApply }: { onApply: () => void }) {
  const { t } = useTranslation();
  const theme = useTheme();
  // The default filters hold a userStatus but no type or lookingForPlayers, hence the fallbacks
  // here and below.
  const [storedTypes = NO_TYPES, storeTypes] = useChatFiltersProperty('type');
  const [storedListed = false, storeListed] = useChatFiltersProperty('lookingForPlayers');
  const [userStatus, storeUserStatus] = useChatFiltersProperty('userStatus');
  // useState takes its argument at mount only, so a later change to the stored filters does not
  // overwrite a draft in progress.
  const [types, setTypes] = useState(storedTypes);
  const [isListed, setListed] = useState(storedListed);
  const [isArchived, setArchived] = useState(userStatus === ARCHIVED);

  const clear = () => {
    setTypes(NO_TYPES);
    setListed(false);
    setArchived(false);
  };
  const apply = () => {
    storeTypes(types);
    storeListed(isListed);
    // Written in both cases, so that unticking the archive replaces an earlier ARCHIVED instead of
    // leaving it in place.
    storeUserStatus(isArchived ? ARCHIVED : NOT_ARCHIVED);
    onApply();
  };
  // Disables Clear but not Apply, since an emptied draft must still be applied to take effect.
  const isEmpty = !types.length && !isListed && !isArchived;
  const archived = t('client:chatList.filters.showOnlyArchived');

  return (
    <View pv={8}>
      <ListItem
        {...forPointers}
        leftIcon="archive"
        leftIconProps={{ size: 18 }}
        title={<Text category="s2">{archived}</Text>}
        action={<Radio accessibilityLabel={archived} checked={isArchived} onChange={setArchived} />}
        onPress={() => setArchived(!isArchived)}
      />
      <Text category="c1" appearance="hint" mh={15} mb={8}>
        <Text status="danger">*</Text> {t('client:chatList.filters.archivedHiddenByDefault')}
      </Text>
      <HR marginHorizontal={0} marginVertical={0} color={theme.colorBasicTransparent300} />
      {OPTIONS.map(({ title, icon, type }, place) => {
        const text = t(`client:chatList.filters.${title}`);
        // The test is against undefined because a falsy type such as 0 must not be taken for the
        // entry without one.
        const isChecked = type === undefined ? isListed : types.includes(type);
        const toggle = () => (type === undefined ? setListed(!isListed) : setTypes(toggleType(types, type)));
        return (
          <Fragment key={title}>
            {place > 0 && <HR marginVertical={0} color={theme.colorBasicTransparent200} />}
            <ListItem
              {...forPointers}
              leftIcon={icon}
              leftIconProps={{ size: 18 }}
              title={<Text category="s2">{text}</Text>}
              action={<Checkbox accessibilityLabel={text} checked={isChecked} onChange={toggle} />}
              onPress={toggle}
            />
          </Fragment>
        );
      })}
      <View row ph={15} pt={12} pb={6} style={{ gap: 10 }}>
        <Button
          size="small"
          appearance="ghost"
          status="basic"
          disabled={isEmpty}
          onPress={clear}
          style={{ flex: 1 }}
        >
          {t('shared:common.clear').toUpperCase()}
        </Button>
        <Button size="small" status="success" onPress={apply} style={{ flex: 1 }}>
          {t('shared:common.apply').toUpperCase()}
        </Button>
      </View>
    </View>
  );
}
