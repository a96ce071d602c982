/*
 * Shows the chosen users as a horizontal row of tiles, each with a button that removes it, or a
 * hint to search while nobody is chosen. The selection belongs to the caller: tiles follow the
 * order of `userIds`, and a press only reports the id through `onRemove`. Each tile reads its own
 * user record for the button's spoken label.
 */
import { StyleSheet } from 'react-native';
import { getUserName, useUser } from '../../data/app';
import { useTranslation } from '../../i18n';
import { AvatarUser } from '../../ui/avatar';
import {
  AnimatedView,
  CompactEmptyView,
  Icon,
  ScrollView,
  SectionTitle,
  TouchableOpacity,
  useTheme,
  View,
} from '../../ui/kit';
import { UserOnlyName } from '../../ui/names';

interface Props {
  /**
   * The ids also serve as React keys, so none may occur twice.
   */
  userIds: string[];
  /** Its tile comes in with a movement. */
  lastAdded?: string;
  freePlaces: number;
  onRemove: (userId: string) => void;
}

/** The shelf at the foot of the screen. */
export function SelectedPlayersList({ userIds, lastAdded, freePlaces, onRemove }: Props) {
  const { t } = useTranslation();
  const theme = useTheme();
  // With 2 chosen and `freePlaces` at 5 the title gets a count of 2 and a maximum of 5. The limit
  // is only shown here, not enforced.
  const values = { count: userIds.length, maxMembers: freePlaces };
  // Once another user is added, the former last one turns from an animated tile into a plain one.
  // Its key stays but the element type changes, so React mounts that tile anew.
  return (
    <View level="2" style={[layout.shelf, { borderColor: theme.backgroundBasicColor4 }]}>
      <View mh={15}>
        <SectionTitle>{t('client:campaign.addMembers.selectedPlayers', values)}</SectionTitle>
      </View>
      {userIds.length === 0 ? (
        <CompactEmptyView
          icon="people-outline"
          text={t('client:campaign.addMembers.searchContacts')}
          style={layout.empty}
        />
      ) : (
        <ScrollView horizontal keyboardShouldPersistTaps="handled" contentContainerStyle={layout.tiles}>
          {userIds.map(userId =>
            userId === lastAdded ? (
              <AnimatedView key={userId} animation="fadeInUp" duration={300}>
                <PlayerItem userId={userId} onRemove={onRemove} />
              </AnimatedView>
            ) : (
              <PlayerItem key={userId} userId={userId} onRemove={onRemove} />
            ),
          )}
        </ScrollView>
      )}
    </View>
  );
}

/**
 * A component of its own, because `useUser` is a hook and cannot be called inside a `map` whose
 * length changes.
 */
function PlayerItem({ userId, onRemove }: { userId: string; onRemove: (userId: string) => void }) {
  const { t } = useTranslation();
  const theme = useTheme();
  const [user] = useUser(userId);
  return (
    <View level="1" style={[layout.tile, { borderColor: theme.backgroundBasicColor4 }]}>
      <AvatarUser userId={userId} />
      <UserOnlyName userId={userId} category="c2" textAlign="center" numberOfLines={1} />
      <TouchableOpacity
        accessibilityLabel={`${t('shared:common.remove')}: ${getUserName(userId, user)}`}
        hitSlop={10}
        onPress={() => onRemove(userId)}
        style={[layout.remove, { backgroundColor: theme.colorDanger600 }]}
      >
        <Icon name="close" size={16} fill={theme.colorBasic100} />
      </TouchableOpacity>
    </View>
  );
}

/**
 * The remove button hangs up to 10 points over the tile's top and right edge. The 12 points above
 * the tiles and the gap of 14 between them leave room for that.
 */
const layout = StyleSheet.create({
  shelf: { borderTopWidth: 1, paddingVertical: 12 },
  empty: { paddingVertical: 12 },
  tiles: { paddingHorizontal: 15, paddingTop: 12, gap: 14 },
  tile: {
    width: 80,
    alignItems: 'center',
    gap: 6,
    paddingVertical: 10,
    paddingHorizontal: 6,
    borderWidth: 1,
    borderRadius: 10,
  },
  remove: {
    position: 'absolute',
    top: -10,
    right: -10,
    width: 24,
    height: 24,
    borderRadius: 12,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
