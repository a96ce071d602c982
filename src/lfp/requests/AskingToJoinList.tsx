/*
 * Lists the requests to join a campaign, oldest first, and answers them in place. The campaign's
 * listing comes first, as its `enabled` decides how the requests are read and whether the list
 * counts as unlisted. One `useReview` serves all rows, so while one answer is under way the
 * buttons of each row are disabled and the header shows a spinner.
 */
import sortBy from 'lodash/sortBy';
import { useMemo, useState } from 'react';
import { StyleSheet } from 'react-native';
import { HeaderRightModal } from '../../app/navigation/header';
import { useHeaderTitleOptions } from '../../app/navigation/headerOptions';
import type { ScreenProps } from '../../core/routes';
import {
  type JoinRequest,
  useAllAskedToJoin,
  useCampaign,
  useCombinedMeta,
  useLookingForPlayers,
} from '../../data/app';
import { useTranslation } from '../../i18n';
import { useLoadingJoinRequests } from '../../messaging/loaders/lookingForPlayers';
import { DataHandlerView } from '../../ui/data-handler';
import { FlatList, Screen, Spinner } from '../../ui/kit';
import { AskingToJoinItem } from './AskingToJoinItem';
import { getNoRequests } from './noRequests';
import { useReview } from './useReview';

/**
 * One object for all renders, so that the view below isn't handed a new `meta` each time.
 */
const LOADING = { loading: true };

/** Where the owner answers those who want to join a campaign. */
export function AskingToJoinList({ route }: ScreenProps<'ASKING_TO_JOIN_LIST'>) {
  const { t } = useTranslation();
  const [{ campaignId }] = useState(route.params);
  const [campaign] = useCampaign(campaignId);
  // This device stops following the requests when the last listing goes off, and may keep some that are over.
  const [listing, listingMeta] = useLookingForPlayers(campaignId);
  const [requests, requestsMeta] = useAllAskedToJoin(campaignId, listing?.enabled);
  const combinedMeta = useCombinedMeta(listingMeta, requestsMeta);
  const isLoading = useLoadingJoinRequests();
  // Only claimed once loading is over; before that, a listing that isn't there may just not have
  // arrived.
  const isUnlisted = !campaignId || (!isLoading && !listingMeta.loading && !listing?.enabled);
  // Nothing is read then, which the reader calls loading.
  const meta = isUnlisted ? undefined : combinedMeta;
  // `sortBy` returns a new array in ascending order and leaves the live data untouched. It stays
  // undefined until there are requests to sort.
  const sorted = useMemo(() => requests && sortBy(requests, 'askedAt'), [requests]);
  // Loading takes over the screen only while there is nothing to show; requests that are already
  // here stay visible.
  const isComing = !!campaignId && isLoading && !sorted?.length;

  const [isBusy, review] = useReview();
  // Rebuilt only when `isBusy` changes, so the header doesn't get new options at each render. The
  // list needs `isBusy` as `extraData` for a similar reason: its `data` stays the same when an
  // answer starts.
  const headerOptions = useMemo(
    () => ({
      headerRight: () => (isBusy ? <Spinner size="tiny" style={layout.busy} /> : <HeaderRightModal />),
    }),
    [isBusy],
  );
  useHeaderTitleOptions(campaign?.name, t('shared:terms.askingToJoin'), undefined, headerOptions);
  const onReview = ({ key }: JoinRequest, accept: boolean) => void review({ atjId: key, accept });

  return (
    <Screen level="2">
      <DataHandlerView
        data={sorted}
        meta={isComing ? LOADING : meta}
        alwaysShowLoading={isComing}
        customProps={getNoRequests(t)}
      >
        <FlatList
          flex
          data={sorted}
          keyExtractor={({ key }) => key}
          extraData={isBusy}
          contentContainerStyle={layout.list}
          renderItem={({ item }) => (
            <AskingToJoinItem item={item} campaignId={campaignId} onReview={onReview} loading={isBusy} />
          )}
        />
      </DataHandlerView>
    </Screen>
  );
}

const layout = StyleSheet.create({ list: { padding: 12, gap: 12 }, busy: { marginRight: 15 } });
