/*
 * Draws one entry of the character log: a head with the author and time, then a row for each item
 * that was logged. The change and its items come in together; each row looks up its own pair of
 * old and new values by element and type, and hands them to the component for that type.
 * `ChangeContainer` frames every row and gets the new value as well, since its icon can depend on
 * it.
 */
import { memo } from 'react';
import { StyleSheet } from 'react-native';
import type { CharacterChange } from '../../core/records';
import { useTranslation } from '../../i18n';
import { getSince } from '../../i18n/since';
import { AvatarUser, GMAvatar } from '../../ui/avatar';
import { Text, View } from '../../ui/kit';
import { UserOnlyName } from '../../ui/names';
import { surface } from '../surface';
import { ChangeContainer } from './ChangeContainer';
import { AvatarItem, ColorItem, InventoryItem, NameItem, PlayersItem } from './items';
import { getLogItemValues, type LoggedChange, type LogItem } from './logItems';
import { SheetFieldItem } from './SheetFieldItem';

interface RowProps {
  change: CharacterChange;
  item: LogItem;
  isLast: boolean;
}

/**
 * All six pairs are built for the element, but only the one that matches `type` means anything.
 * For the element `hp` of type SHEET_FIELD, the pair is `old.sheet.hp` and `new.sheet.hp`, while
 * the INVENTORY pair would be looked up under the same id.
 */
const drawContent = (change: CharacterChange, { element, type }: LogItem) => {
  const { SHEET_FIELD, INVENTORY, AVATAR, NAME, PLAYERS, COLOR } = getLogItemValues(element, change);
  switch (type) {
    case 'SHEET_FIELD': {
      // Taken from the change and not from the current template, so the label and type are those
      // recorded with it. Without a recorded item the field is drawn with no label.
      const item = change.sheetTemplateMap?.[element];
      return <SheetFieldItem oldValue={SHEET_FIELD[0]} newValue={SHEET_FIELD[1]} item={item} />;
    }
    case 'INVENTORY':
      return <InventoryItem oldValue={INVENTORY[0]} newValue={INVENTORY[1]} />;
    case 'AVATAR':
      return <AvatarItem oldValue={AVATAR[0]} newValue={AVATAR[1]} />;
    case 'NAME':
      return <NameItem oldValue={NAME[0]} newValue={NAME[1]} />;
    case 'PLAYERS':
      return <PlayersItem oldValue={PLAYERS[0]} newValue={PLAYERS[1]} />;
    case 'COLOR':
      return <ColorItem oldValue={COLOR[0]} newValue={COLOR[1]} />;
  }
};

/**
 * Index 1 of a pair is the new side.
 */
const LogRow = ({ change, item, isLast }: RowProps) => (
  <ChangeContainer
    type={item.type}
    newValue={getLogItemValues(item.element, change)[item.type][1]}
    isLast={isLast}
  >
    {drawContent(change, item)}
  </ChangeContainer>
);

/** Who changed the character and when; without a user, its sheet followed the template. */
function Head({ userId, at }: { userId?: string; at?: Date | null }) {
  // A change without `new`, or without a saved time in it, gets a head with no time.
  const { t } = useTranslation();
  return (
    <View row align="center" style={layout.head}>
      {userId ? <AvatarUser userId={userId} size="small" /> : <GMAvatar size="small" />}
      <View flex>
        {userId ? (
          <UserOnlyName userId={userId} category="s1" />
        ) : (
          <Text category="s1">
            {t('client:rolls.suggestionTypes.gm')}{' '}
            <Text category="c1" appearance="hint">
              {t('client:character.log.changedDefaultValue')}
            </Text>
          </Text>
        )}
      </View>
      {!!at && (
        <Text category="c1" appearance="hint">
          {getSince(at)}
        </Text>
      )}
    </View>
  );
}

/** One change with all that it touched. */
export const CharacterLogItem = memo(function CharacterLogItem({ change, items }: LoggedChange) {
  // The element serves as the key, so it has to be unique within a change. `isLast` counts the
  // items passed in, which makes the line end at the last row drawn.
  return (
    <View level="1" style={[surface.whole, layout.record]}>
      <Head userId={change.userId} at={change.new?._savedAt} />
      {items.map((item, i) => (
        <LogRow key={item.element} change={change} item={item} isLast={i === items.length - 1} />
      ))}
    </View>
  );
});
CharacterLogItem.displayName = 'CharacterLogItem';

const layout = StyleSheet.create({
  record: { padding: 12 },
  head: { gap: 12 },
});
