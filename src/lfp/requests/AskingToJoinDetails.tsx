/*
 * Shows one request to join in full, with a field for a reply and the buttons to accept or reject.
 * The ids come from the route, the request from live data, and both the typed reply and the choice
 * go to `review`, which gets `leave` to close the screen. While an answer is being sent, the field
 * is disabled and a spinner replaces the buttons.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useHeaderTitleOptions } from '../../app/navigation/headerOptions';
import { useUnsentMessageGuard } from '../../app/navigation/unsavedChanges';
import { FIELD_LIMITS } from '../../core/constants';
import { isIOS } from '../../core/env';
import { useNavigation } from '../../core/navigation';
import type { ScreenProps } from '../../core/routes';
import { useLastSeen } from '../../data/accessors/memo';
import { useAskedToJoin, useCampaign } from '../../data/app';
import { useTranslation } from '../../i18n';
import { useLoadingJoinRequests } from '../../messaging/loaders/lookingForPlayers';
import { DataHandlerView } from '../../ui/data-handler';
import {
  Error,
  Input,
  KeyboardAvoidingView,
  Screen,
  ScrollView,
  Spinner,
  useTheme,
  View,
} from '../../ui/kit';
import { canHover } from '../../ui/kit/pointer';
import { getNoRequests } from './noRequests';
import { RequestCard } from './RequestCard';
import { ReviewButtons } from './ReviewButtons';
import { useReview } from './useReview';

/** From here on the limit is near enough to be counted down. */
const COUNTED_FROM = FIELD_LIMITS.ASKING_TO_JOIN_REPLY - 100;

/** One request to join, with room for a word to who asks. */
export function AskingToJoinDetails({ route }: ScreenProps<'ASKING_TO_JOIN_DETAILS'>) {
  const { t } = useTranslation();
  const theme = useTheme();
  const navigation = useNavigation();
  // Kept from the first render, so later changes of the route's params don't switch the screen to
  // another request under a half written reply.
  const [{ atjId, campaignId }] = useState(route.params);
  const [found, meta] = useAskedToJoin(atjId);
  const isLoading = useLoadingJoinRequests();
  // An answered one leaves this device.
  const request = useLastSeen(found);
  const [campaign] = useCampaign(campaignId);
  useHeaderTitleOptions(campaign?.name, t('shared:terms.askingToJoin'));
  const [reply, setReply] = useState('');
  const [isBusy, review] = useReview();
  // Spaces alone don't count as an unsent message, though `review` gets the reply as it was typed.
  const release = useUnsentMessageGuard(!!reply.trim(), isBusy);
  // The guard is released before going back, because `reply` still holds its text at that point
  // and would count as unsent.
  const leave = () => {
    release();
    navigation.goBack();
  };
  const hint = t('client:lookingForPlayers.askedToJoin.leaveAMessage');
  const limit = FIELD_LIMITS.ASKING_TO_JOIN_REPLY;
  // A reply of exactly the limit is still fine. Above it, the error shows and both buttons are
  // disabled.
  const isTooLong = reply.length > limit;

  // Reached only if no request has been seen yet; one that was shown before stays through
  // `useLastSeen`. While requests are loading, the loading state stands in for `meta`, so that the
  // drawing for "no requests" doesn't come too early. The hooks all stand above this return, as
  // their order must not change between renders.
  if (!request) {
    return (
      <Screen level="2">
        <DataHandlerView meta={isLoading ? { loading: true } : meta} customProps={getNoRequests(t)} />
      </Screen>
    );
  }
  return (
    <Screen level="2">
      <KeyboardAvoidingView flex enabled={isIOS} behavior="padding">
        <ScrollView flex contentContainerStyle={layout.content}>
          <RequestCard request={request} />
        </ScrollView>
        <View
          level="1"
          row
          align="flex-end"
          style={[layout.bar, { borderColor: theme.backgroundBasicColor4 }]}
        >
          <View flex>
            <Error
              error={isTooLong ? t('client:constraints.tooLong', { limit }) : undefined}
              style={layout.error}
            />
            <Input
              autoFocus={canHover()}
              accessibilityLabel={hint}
              placeholder={hint}
              multiline
              dynamicHeight
              maxNumberOfLines={4}
              maxLength={limit}
              hideRemainingChars={reply.length < COUNTED_FROM}
              disabled={isBusy}
              value={reply}
              onChangeText={setReply}
            />
          </View>
          {isBusy ? (
            <View center style={layout.busy}>
              <Spinner size="tiny" />
            </View>
          ) : (
            <ReviewButtons
              userId={request.userId}
              disabled={isTooLong}
              onReview={accept => void review({ atjId, reply, accept }, leave)}
            />
          )}
        </View>
      </KeyboardAvoidingView>
    </Screen>
  );
}

/**
 * The 98 of `busy` are two buttons of 44 and the gap of 10 between them, as `ReviewButtons` draws
 * them without `onMore`. Change them together, or the field changes its width when an answer is
 * sent.
 */
const layout = StyleSheet.create({
  content: { padding: 12 },
  bar: { padding: 10, gap: 10, borderTopWidth: 1 },
  error: { marginBottom: 6 },
  // As large as the buttons that it stands for.
  busy: { width: 98, height: 44 },
});
