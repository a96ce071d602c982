/*
 * Draws one row of the list of requests: a card with buttons to answer at once or to open the
 * details. Answers are passed up together with the item, so the row sends nothing itself.
 */
import { useNavigation } from '../../core/navigation';
import type { JoinRequest } from '../../data/app';
import { RequestCard } from './RequestCard';
import { ReviewButtons } from './ReviewButtons';

interface Props {
  item: JoinRequest;
  campaignId: string;
  onReview: (item: JoinRequest, accept: boolean) => void;
  /** Another answer is on its way. */
  loading: boolean;
}

export function AskingToJoinItem({ item, campaignId, onReview, loading }: Props) {
  const navigation = useNavigation();
  // Shared by the card and the button for more, so both lead to the same screen.
  const open = () => navigation.navigate('ASKING_TO_JOIN_DETAILS', { campaignId, atjId: item.key });
  return (
    <RequestCard request={item} disabled={loading} onPress={open}>
      <ReviewButtons
        userId={item.userId}
        justify="flex-end"
        disabled={loading}
        onMore={open}
        onReview={accept => onReview(item, accept)}
      />
    </RequestCard>
  );
}
