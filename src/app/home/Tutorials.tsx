/*
 * Shows a card for each starter guide in a row, with a button below that opens the whole list. The
 * width of the cards is worked out once here and handed to each, so they are all alike. Completion
 * comes from the user's own guides and is matched to the cards by key.
 */
import { useWindowDimensions } from 'react-native';
import { logEvent } from '../../core/analytics';
import { DRAWER_WIDTH } from '../../core/layout';
import { useNavigation } from '../../core/navigation';
import { useTranslation } from '../../i18n';
import { Button, useIsLargeScreen, View } from '../../ui/kit';
import { useUserGuides } from '../guides/completion';
import { STARTER_KEYS } from '../guides/keys';
import { CardRow } from './CardRow';
import { TutorialItem } from './TutorialItem';
import { WelcomeSection } from './WelcomeSection';

/**
 * The widest a card gets, and its fixed width on small screens, where the row scrolls.
 */
const CARD_WIDTH = 240;
/**
 * Used twice: for the row's padding on either side, and for the two margins of 5 around each
 * `Card`.
 */
const MARGINS = 10;

/** Beside the main menu the row stands whole: a window that lacks a little for it gets narrower cards. */
const useCardWidth = () => {
  const isLarge = useIsLargeScreen();
  // What the menu and the row's padding leave of the window. If that were 920 for four guides,
  // each would get 230, less its margins 220; from 1000 on they keep the full 240.
  const room = useWindowDimensions().width - DRAWER_WIDTH - 2 * MARGINS;
  return isLarge ? Math.min(CARD_WIDTH, Math.floor(room / STARTER_KEYS.length) - MARGINS) : CARD_WIDTH;
};

/** The first guides, and the way to all. */
export function Tutorials() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const isLarge = useIsLargeScreen();
  const width = useCardWidth();
  // Undefined until loaded; until then each guide counts as not complete.
  const [guides] = useUserGuides();
  const showAll = () => {
    navigation.navigate('TUTORIAL_STACK', { screen: 'TUTORIALS_LIST' });
    logEvent('WELCOME_MORE_TIPS');
  };
  return (
    <WelcomeSection
      title={t('client:welcome.ZundAcademy')}
      description={t('client:welcome.ZundAcademyDesc')}
      center={isLarge}
    >
      <CardRow>
        {STARTER_KEYS.map(key => (
          <TutorialItem key={key} id={key} complete={!!guides?.[key]} width={width} />
        ))}
      </CardRow>
      <View ph={15} align={isLarge ? 'center' : 'flex-end'}>
        <Button size="tiny" appearance="ghost" iconRight="chevron-right" onPress={showAll}>
          {t('client:welcome.seeMoreTips')}
        </Button>
      </View>
    </WelcomeSection>
  );
}
