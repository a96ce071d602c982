/*
 * Lists the guides by category and opens the one that is pressed. The groups come from
 * TUTORIAL_KEYS, the finished marks from this device's copy of the user's guides, and the texts
 * from the registry through the accessors. Header and row are components of their own because each
 * calls a hook for its item, which the loops here could not do.
 */
import { StyleSheet } from 'react-native';
import { logEvent } from '../../core/analytics';
import { useNavigation } from '../../core/navigation';
import { HR, ListItem, Screen, SectionTitle, View } from '../../ui/kit';
import { useTutorialByKey, useTutorialCategory } from './accessors';
import { useUserGuides } from './completion';
import { GuideIcon } from './GuideIcon';
import { type GuideCategory, type GuideKey, TUTORIAL_KEYS } from './keys';

/**
 * Worked out once, as the keys are constants. Their order in TUTORIAL_KEYS is the order on screen:
 * three starter guides, then four campaign ones.
 */
const GROUPS = Object.entries(TUTORIAL_KEYS).map(([category, keys]) => ({
  category: category as keyof typeof TUTORIAL_KEYS,
  keys: Object.values<GuideKey>(keys),
}));

/** Every guide, with a mark on those that the user has finished. */
export function TutorialsList() {
  const [guides] = useUserGuides();
  return (
    <Screen scroll scrollProps={{ contentContainerStyle: layout.page }}>
      {GROUPS.map(({ category, keys }) => (
        <View key={category}>
          <SectionHeader category={category} />
          {keys.map((key, place) => (
            <GuideRow key={key} id={key} complete={!!guides?.[key]} isLast={place === keys.length - 1} />
          ))}
        </View>
      ))}
    </Screen>
  );
}

const SectionHeader = ({ category }: { category: GuideCategory }) => (
  <View mh={15} mv={10}>
    <SectionTitle>{useTutorialCategory(category)?.title}</SectionTitle>
  </View>
);

function GuideRow({ id, complete, isLast }: { id: GuideKey; complete: boolean; isLast: boolean }) {
  const navigation = useNavigation();
  const guide = useTutorialByKey(id);
  // A key for which the registry has no guide gets no row.
  if (!guide) return null;
  // Opening a finished guide logs two events, so GUIDE_ACCESSED counts revisits as well. Whether
  // it is finished is taken from the render in which the row was pressed.
  const open = () => {
    navigation.navigate('TUTORIAL', { id });
    logEvent('GUIDE_ACCESSED', { guide: id });
    if (complete) logEvent('GUIDE_REVISITED', { guide: id });
  };
  return (
    <ListItem
      onPress={open}
      rightArrow
      left={
        <View mr={12}>
          <GuideIcon icon={guide.icon} complete={complete} />
        </View>
      }
      title={guide.title}
      description={guide.description}
      separator={
        !isLast && (
          <View style={layout.rule}>
            <HR level="3" marginHorizontal={0} marginVertical={0} />
          </View>
        )
      }
    />
  );
}

const layout = StyleSheet.create({
  page: { paddingBottom: 15 },
  // Begins where the texts do.
  rule: { paddingLeft: 71 },
});
