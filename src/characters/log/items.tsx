/*
 * Renders the content of log rows for the avatar, name, color, players and inventory, each from an
 * old and a new value. The usual shape is a small title over `ChangeSides`, with the old side
 * muted or first and an arrow before the new one. The avatar has a title only, and an inventory
 * entry may show a single side. `ChangeSides` and `ModifierChip` are exported because sheet fields
 * are laid out with them too.
 */
import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import type { Character, CharacterSide } from '../../core/records';
import { useTranslation } from '../../i18n';
import { writeNumber } from '../../i18n/numbers';
import { AvatarUser, getCharacterColor } from '../../ui/avatar';
import { Text, useTheme, View } from '../../ui/kit';
import { getColorName } from '../colorNames';
import { ChangeArrow } from './ChangeContainer';

// What a change says of the character itself, and of one thing that it carries.

interface Sides<Value> {
  oldValue: Value;
  newValue: Value;
}

const ChangeTitle = ({ children }: { children: ReactNode }) => (
  <Text category="c1" appearance="hint">
    {children}
  </Text>
);

export const ChangeSides = ({ children }: { children: ReactNode }) => (
  <View row align="center" style={layout.sides}>
    {children}
  </View>
);

export function AvatarItem({ oldValue, newValue }: Sides<string | null | undefined>) {
  const { t } = useTranslation();
  // An empty string counts as no picture, like null. From null to an address is 'added', from one
  // address to another 'changed', and whatever ends without a picture is 'removed'.
  const change = newValue ? (oldValue ? 'changed' : 'added') : 'removed';
  return <ChangeTitle>{t(`client:character.avatar.${change}`)}</ChangeTitle>;
}

export function NameItem({ oldValue, newValue }: Sides<string | null | undefined>) {
  const { t } = useTranslation();
  return (
    <>
      <ChangeTitle>{t('client:character.log.changedName')}</ChangeTitle>
      <ChangeSides>
        <Text category="s1" appearance="hint" style={layout.side}>
          {oldValue}
        </Text>
        <ChangeArrow />
        <Text category="s1" style={layout.side}>
          {newValue}
        </Text>
      </ChangeSides>
    </>
  );
}

/**
 * The color itself says nothing to a screen reader, so its translated name is the label.
 */
const Dot = ({ color }: { color: Character['color'] }) => (
  <View
    role="img"
    aria-label={getColorName(color, useTranslation().t)}
    style={[layout.dot, { backgroundColor: getCharacterColor(color) }]}
  />
);

export function ColorItem({ oldValue, newValue }: Sides<Character['color']>) {
  const { t } = useTranslation();
  return (
    <>
      <ChangeTitle>{t('client:character.log.changedColor')}</ChangeTitle>
      <ChangeSides>
        <Dot color={oldValue} />
        <ChangeArrow />
        <Dot color={newValue} />
      </ChangeSides>
    </>
  );
}

/**
 * Both hooks run before the early return, so that their order holds when a list goes from empty to
 * filled. No assigned users means a non-player character, told in words since there is no avatar
 * to draw.
 */
function AssignedPlayers({ userIds }: { userIds: readonly string[] }) {
  const { t } = useTranslation();
  const { backgroundBasicColor1 } = useTheme();
  if (userIds.length === 0) return <Text appearance="hint">{t('shared:terms.npc')}</Text>;
  return (
    <View row style={layout.players}>
      {userIds.map(userId => (
        <AvatarUser
          key={userId}
          userId={userId}
          size="tiny"
          style={[layout.player, { borderColor: backgroundBasicColor1 }]}
        />
      ))}
    </View>
  );
}

/**
 * Both lists are expected to be arrays, empty when nobody is assigned; `AssignedPlayers` reads
 * their length unchecked.
 */
export function PlayersItem({ oldValue, newValue }: Sides<readonly string[]>) {
  const { t } = useTranslation();
  return (
    <>
      <ChangeTitle>{t('client:character.log.changedAssignedPlayers')}</ChangeTitle>
      <ChangeSides>
        <AssignedPlayers userIds={oldValue} />
        <ChangeArrow />
        <AssignedPlayers userIds={newValue} />
      </ChangeSides>
    </>
  );
}

/** The modifier beside a value; the new one stands out. */
export function ModifierChip({ value, isOld }: { value: unknown; isOld?: boolean }) {
  // Old chips get a neutral background and hint text, new ones the info colors. `String` turns
  // whatever `writeNumber` gives for the unknown value into text.
  const theme = useTheme();
  return (
    <View
      style={[
        layout.chip,
        { backgroundColor: isOld ? theme.colorBasicTransparent200 : theme.colorInfoTransparent200 },
      ]}
    >
      <Text
        category="c2"
        appearance={isOld ? 'hint' : 'default'}
        color={!isOld && theme.textInfoColor}
        style={layout.figures}
      >
        {String(writeNumber(value))}
      </Text>
    </View>
  );
}

/**
 * The type of one inventory entry, taken from the record so that it follows changes there.
 */
type Thing = NonNullable<CharacterSide['inventory']>[string];

/**
 * Gaps are filled in: a missing quantity reads 0, and an empty value, or one of 0, reads `--`. The
 * chip needs a non-empty string, so a modifier stored as a number is not drawn. An entry with
 * quantity 2, name Rope and nothing else gives "2 Rope" over `--`.
 */
function ItemSide({ item, isOld }: { item?: Thing; isOld?: boolean }) {
  return (
    <View style={layout.side}>
      <Text category="h4" appearance={isOld ? 'hint' : 'default'} style={layout.figures}>
        {writeNumber(item?.quantity) || 0} <Text category="s2">{item?.name}</Text>
      </Text>
      <View row align="center" style={layout.details}>
        <Text category="c1" appearance="hint" style={layout.side}>
          {item?.value || '--'}
        </Text>
        {typeof item?.modifier === 'string' && !!item.modifier && (
          <ModifierChip value={item.modifier} isOld={isOld} />
        )}
      </View>
    </View>
  );
}

/**
 * `created` is asked first, so an entry that carries both marks counts as created. A missing entry
 * falls through to 'itemChanged'.
 */
const getThingChange = (item?: Thing) => {
  if (item?.created) return 'itemCreated';
  return item?.removed ? 'itemDeleted' : 'itemChanged';
};

/**
 * A new thing has no old value and shows one side. For a removed one the old side is skipped and
 * the new entry is drawn muted, so its name and quantity have to come with that entry.
 */
export function InventoryItem({ oldValue, newValue }: Sides<Thing | undefined>) {
  const { t } = useTranslation();
  return (
    <>
      <ChangeTitle>{t(`client:characterInventory.${getThingChange(newValue)}`)}</ChangeTitle>
      <ChangeSides>
        {/* What was deleted is told as it was. */}
        {oldValue && !newValue?.removed && (
          <>
            <ItemSide item={oldValue} isOld />
            <ChangeArrow />
          </>
        )}
        <ItemSide item={newValue} isOld={newValue?.removed} />
      </ChangeSides>
    </>
  );
}

/**
 * Avatars overlap by 8 through the negative margin of `player`; the left padding of `players`
 * makes up for it on the first one.
 */
const layout = StyleSheet.create({
  sides: { gap: 8, marginTop: 2 },
  side: { flexShrink: 1 },
  details: { gap: 6 },
  dot: { width: 20, height: 20, borderRadius: 10 },
  players: { flexShrink: 1, flexWrap: 'wrap', paddingLeft: 8 },
  player: { marginLeft: -8, borderWidth: 2, borderRadius: 12 },
  chip: { paddingHorizontal: 6, paddingVertical: 1, borderRadius: 5 },
  figures: { fontVariant: ['tabular-nums'] },
});
