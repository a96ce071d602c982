/*
 * Draws one or two cards in a row: the user's tutorial campaign, if there is one that is not
 * deleted, and a card that leads to the creation of a new campaign. Whether the tutorial still
 * runs decides the words on its card and on which side of the other it stands.
 */
import ownStory from '../../../common/assets/images/guides/pages/create-campaign.png';
import tavern from '../../../common/assets/images/tutorial/tavern.png';
import { CHAT_TYPES } from '../../core/chatEnums';
import { CAMPAIGN_LOCAL_STATUS } from '../../core/fields';
import { useNavigation } from '../../core/navigation';
import { useUserId } from '../../core/store';
import { useCampaign } from '../../data/app';
import { useTranslation } from '../../i18n';
import { useLoadingChatList } from '../../messaging/loaders/loadingChatList';
import { getTutorialId } from '../../messaging/tutorial/tutorialId';
import { LoadingPanel } from '../../ui/data-handler/LoadingPanel';
import { navigateToChat } from '../navigation/destinations';
import { CampaignCard } from './CampaignCard';
import { CardRow, CardShapes } from './CardRow';

/** What a newcomer can do where nobody looks for players: the tutorial, as long as they have it, and a story of their own. */
export function FirstSteps() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const userId = useUserId();
  // Without a user id no tutorial id is built; the empty value is passed on as it is.
  const [tutorial] = useCampaign(userId && getTutorialId(userId));
  // Matters only as long as no tutorial is known. Once there is one, the cards are drawn even
  // while the chat list still loads.
  const isLoading = useLoadingChatList();
  // It would push away the card that stands in its place.
  if (isLoading && !tutorial) return <LoadingPanel view={CardShapes} />;
  // A missing tutorial counts as finished too, which does no harm, as `tavernCard` is then empty.
  const isFinished = !tutorial?.protected?.tutorial;
  // A deleted tutorial can still be in the data with its local status, so its presence alone is
  // not enough for a card.
  const tavernCard = tutorial && tutorial.localStatus !== CAMPAIGN_LOCAL_STATUS.DELETED && (
    <CampaignCard
      name={tutorial.name ?? ''}
      description={t(isFinished ? 'client:welcome.tutorialDoneDesc' : 'client:welcome.tutorialDesc')}
      picture={tavern}
      button={t(isFinished ? 'client:welcome.openTutorial' : 'client:welcome.playTutorial')}
      onPress={() => navigateToChat(CHAT_TYPES.CAMPAIGN, tutorial.key)}
    />
  );
  // An unfinished tutorial comes first, as the next thing to do; a finished one moves behind the
  // user's own story. The two conditions exclude each other, so the card is never drawn twice.
  return (
    <CardRow>
      {!isFinished && tavernCard}
      <CampaignCard
        name={t('client:welcome.startYourOwnCampaign')}
        description={t('client:welcome.syocRecommendation')}
        picture={ownStory}
        button={t('client:welcome.startCampaignButton')}
        onPress={() => navigation.navigate('CAMPAIGN_CREATE_STACK', { screen: 'CAMPAIGN_EDIT_INFO' })}
      />
      {isFinished && tavernCard}
    </CardRow>
  );
}
