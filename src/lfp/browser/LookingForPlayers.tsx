/*
 * Joins search, filters and the listing query into a grid of cards with ads in between. Search
 * text and filters go into useListingSearch; its listings become cells, which the list draws in as
 * many columns as the measured width allows. The filter bar stands above the list on the web and
 * floats over it elsewhere, so its measured height is fed back as padding. Loading, error and
 * empty states go through DataHandlerView, which wraps the list.
 */
import { type ComponentProps, type Ref, useCallback, useMemo, useRef, useState } from 'react';
import { Animated, type FlatList as PlatformFlatList, StyleSheet } from 'react-native';
import emptySearch from '../../../common/assets/images/empty/search.png';
import { useShouldShowAds } from '../../app/ads';
import { usePressedHere } from '../../app/navigation';
import { isWeb } from '../../core/env';
import { useTranslation } from '../../i18n';
import { DataHandlerView } from '../../ui/data-handler';
import { FlatList, RefreshControl, RowWalk, Text, useIsLargeScreen, View } from '../../ui/kit';
import { isMotionReduced } from '../../ui/theme/motion';
import { useFoundAloud } from '../../ui/useFoundAloud';
import { ListingCardShape } from '../card/ListingCardShape';
import LookingForPlayersItem from '../card/LookingForPlayersItem';
import { useLfpFilters } from '../filters/lfpFilters';
import { CARD_MARGINS, type Cell, COLUMN_WIDTH, getCells, getColumns, READING_WIDTH } from './grid';
import { LookingForPlayersFiltersBar, useOpenFilters } from './LookingForPlayersFiltersBar';
import { LookingForPlayersFooter } from './LookingForPlayersFooter';
import { LookingForPlayersItemAd } from './LookingForPlayersItemAd';
import { useFloatingBar } from './useFloatingBar';
import { useListingSearch } from './useListingSearch';
import { useLookingForPlayersHeader } from './useLookingForPlayersHeader';

/** The library's wrapper forgets that rows have a type. */
const AnimatedList = Animated.createAnimatedComponent(FlatList) as unknown as (
  props: Omit<ComponentProps<typeof FlatList<Cell>>, 'onScroll'> & {
    /**
     * Loosened, so that the handler from useFloatingBar can be passed whatever its type.
     */
    onScroll?: unknown;
    ref?: Ref<PlatformFlatList<Cell>>;
  },
) => React.ReactNode;

/** On small screens the cards fill their row. */
const useGrid = () => {
  const isLarge = useIsLargeScreen();
  const [width, setWidth] = useState(0);
  // A width of 0 means not yet measured; three columns are assumed until then. A different count
  // afterwards changes the list's key and so mounts a new list.
  const { count, cardWidth } = width ? getColumns(width) : { count: 3, cardWidth: COLUMN_WIDTH };
  // An undefined cardWidth is the sign for full-width cards, which the styles below test for. The
  // width is still measured on small screens, so it is known if the screen becomes large.
  return isLarge ? { columns: count, cardWidth, setWidth } : { columns: 1, cardWidth: undefined, setWidth };
};

/** Where users find campaigns that look for players. */
export function LookingForPlayers() {
  const { t } = useTranslation();
  const [filters] = useLfpFilters();
  const [search, setSearch] = useState('');
  const { listings, isLoading, hasEnded, found, error, reset, refresh, renew, loadMore } = useListingSearch(
    search,
    filters,
  );
  const [isRefreshed, setRefreshed] = useState(false);
  // Keeps the filters of the first render, since the initial value of a state is not replaced
  // later.
  const [firstFilters] = useState(filters);
  // True once the user has asked for something: a search text, the refresh button or other
  // filters. Filters are compared by identity, so a new object with equal values counts as a
  // change. Clearing the search makes it false again if nothing else was asked.
  const isAsked = !!search || isRefreshed || filters !== firstFilters;
  useFoundAloud(isAsked, found?.count, found?.hasMore);
  const { columns, cardWidth, setWidth } = useGrid();
  const [barHeight, setBarHeight] = useState(0);
  // Decides who makes room for the bar and whether the bar may move: without listings it stays in
  // place.
  const hasListings = listings.length > 0;
  const { onScroll, translateY } = useFloatingBar(hasListings);
  const hasAds = useShouldShowAds();
  // Keeps the same array while listings and ads are unchanged, so an unrelated state change, such
  // as a new bar height, hands the list no new data.
  const cells = useMemo(() => getCells(listings, hasAds), [listings, hasAds]);
  // Apart from refresh, which serves the pull gesture, because only the button marks the results
  // as asked for.
  const refreshByButton = useCallback(() => {
    setRefreshed(true);
    reset();
  }, [reset]);
  useLookingForPlayersHeader(refreshByButton, isLoading);
  // Null while no list is mounted, for example during the first load, hence the optional call
  // below.
  const list = useRef<PlatformFlatList<Cell>>(null);
  usePressedHere('LOOKING_FOR_PLAYERS_STACK', () => {
    // Jumps to the top without animation where the user has motion reduced, and then renews the
    // listings.
    list.current?.scrollToOffset({ offset: 0, animated: !isMotionReduced() });
    renew();
  });

  // A cell without a listing is an ad. The function changes with the card width, which makes the
  // list draw its rows again.
  const renderItem = useCallback(
    ({ item: { listing } }: { item: Cell }) =>
      listing ? (
        <LookingForPlayersItem item={listing} width={cardWidth} />
      ) : (
        <LookingForPlayersItemAd width={cardWidth} />
      ),
    [cardWidth],
  );
  // Placeholders for two rows: three columns give six shapes, one column gives two. They wrap into
  // rows only if there is more than one column.
  const Shapes = useCallback(
    () => (
      <View style={[layout.shapes, columns > 1 && layout.inRows, !cardWidth && layout.row]}>
        {Array.from({ length: 2 * columns }, (_, place) => (
          <ListingCardShape key={place} width={cardWidth} />
        ))}
      </View>
    ),
    [columns, cardWidth],
  );

  // One element for two places, of which isWeb picks one, so the bar is never mounted twice.
  const bar = (
    <LookingForPlayersFiltersBar
      filters={filters}
      onChangeSearch={setSearch}
      onLayout={event => setBarHeight(event.nativeEvent.layout.height)}
    />
  );
  // On the web the bar takes up its own space. Elsewhere it lies over the content, which has to
  // start lower: a bar of 56 gives the list a top padding of 66. With listings the padding is
  // inside the list, so rows can scroll beneath the bar; without them the surrounding view has it.
  const belowBar = isWeb ? 0 : barHeight;
  // Data is undefined only while the first listings load, which tells loading from an empty
  // result. Once there are listings they stay on screen during a refresh or while more load.
  return (
    // While another part of the app shows, it has no width: other columns would begin the list anew.
    <View flex level="3" onLayout={({ nativeEvent: { layout } }) => layout.width && setWidth(layout.width)}>
      {isWeb && bar}
      <View flex style={{ paddingTop: hasListings ? 0 : belowBar }}>
        <DataHandlerView
          data={!hasListings && isLoading ? undefined : listings}
          meta={{ loading: isLoading, error }}
          refetch={reset}
          loadingView={Shapes}
          customProps={{
            emptyDrawing: emptySearch,
            emptyTitle: t('client:lookingForPlayers.list.emptyTitle'),
            emptyText: <NothingFound hidesMature={filters.mature === false} />,
            retryButtonText: t('client:lookingForPlayers.list.retry'),
          }}
        >
          <RowWalk name={t('client:lookingForPlayers.title')}>
            <AnimatedList
              // The library does not let a list change its columns.
              key={columns}
              ref={list}
              flex
              data={cells}
              renderItem={renderItem}
              numColumns={columns}
              initialNumToRender={4}
              onEndReached={loadMore}
              onEndReachedThreshold={0.1}
              refreshControl={
                isWeb ? undefined : (
                  <RefreshControl refreshing={isLoading} onRefresh={refresh} progressViewOffset={belowBar} />
                )
              }
              ListFooterComponent={<LookingForPlayersFooter endReached={hasEnded} loading={isLoading} />}
              contentContainerStyle={[
                { paddingTop: isWeb ? 6 : belowBar + 10, paddingBottom: belowBar },
                !cardWidth && layout.row,
              ]}
              {...(!isWeb && { onScroll, scrollEventThrottle: 16 })}
            />
          </RowWalk>
        </DataHandlerView>
      </View>
      {!isWeb && (
        <Animated.View style={[layout.floating, hasListings && { transform: [{ translateY }] }]}>
          {bar}
        </Animated.View>
      )}
    </View>
  );
}

/** Who has set no filter does not know of the one that is there from the start. */
function NothingFound({ hidesMature }: { hidesMature: boolean }) {
  // The hint about mature campaigns needs the filter to be exactly false; an unset one shows the
  // plain text alone.
  const { t } = useTranslation();
  const openFilters = useOpenFilters();
  return (
    <>
      {t('client:lookingForPlayers.list.emptyText')}
      {hidesMature && (
        <>
          {'\n\n'}
          <Text
            category="p2"
            status="info"
            accessibilityRole="link"
            onPress={openFilters}
            style={layout.link}
          >
            {t('client:lookingForPlayers.list.matureHidden')}
          </Text>
        </>
      )}
    </>
  );
}

/**
 * In row the margins are added to the reading width, so that the card itself can reach that width.
 * The floating style pins three edges and leaves the height to the bar, which is where barHeight
 * comes from.
 */
const layout = StyleSheet.create({
  link: { textDecorationLine: 'underline' },
  shapes: { flex: 1, alignSelf: 'stretch', paddingTop: 6 },
  row: { width: '100%', maxWidth: READING_WIDTH + CARD_MARGINS, alignSelf: 'center' },
  inRows: { flexDirection: 'row', flexWrap: 'wrap' },
  floating: { position: 'absolute', top: 0, left: 0, right: 0 },
});
