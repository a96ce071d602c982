/*
 * Shows one guide as a card of a given width and opens it when pressed. Its texts and icon are
 * looked up by `id`, while the caller says whether the guide is complete, which affects the icon,
 * the spoken name and the events that are logged.
 */
import { logEvent } from '../../core/analytics';
import { useNavigation } from '../../core/navigation';
import { useTranslation } from '../../i18n';
import { Text, View } from '../../ui/kit';
import { useTutorialByKey } from '../guides/accessors';
import { GuideIcon } from '../guides/GuideIcon';
import type { GuideKey } from '../guides/keys';
import { TutorialCategory } from '../guides/TutorialCategory';
import { Card } from './Card';

/** A guide to open; the list of guides lies below it. */
export function TutorialItem({ id, complete, width }: { id: GuideKey; complete: boolean; width: number }) {
  const navigation = useNavigation();
  const guide = useTutorialByKey(id);
  const { t } = useTranslation();
  // An id without a guide leaves no gap in the row. The check follows the hooks, which have to run
  // in the same order at every render.
  if (!guide) return null;
  // Says in words what sighted users learn from the icon.
  const name = complete ? `${guide.title}, ${t('client:welcome.guideCompleted')}` : guide.title;
  const open = () => {
    // `initial: false` is what keeps the first screen of the stack underneath, so that going back
    // leads there.
    navigation.navigate('TUTORIAL_STACK', { screen: 'TUTORIAL', params: { id }, initial: false });
    // Opening a guide logs two events, and a third if it was complete before.
    logEvent('WELCOME_GUIDE_ACCESSED', { guide: id });
    logEvent('GUIDE_ACCESSED', { guide: id });
    if (complete) logEvent('GUIDE_REVISITED', { guide: id });
  };
  return (
    <Card name={name} width={width} onPress={open}>
      <View mb={10}>
        <GuideIcon icon={guide.icon} complete={complete} />
      </View>
      <TutorialCategory category={guide.category} />
      <Text category="s1" mt={5}>
        {guide.title}
      </Text>
      <Text category="c1" appearance="hint" numberOfLines={3}>
        {guide.description}
      </Text>
    </Card>
  );
}
