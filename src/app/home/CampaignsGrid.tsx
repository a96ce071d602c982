/*
 * Searches the listings under the base filter and shows the pictures of up to three rows of them
 * on a shelf, with a button that leads on to the full listings. The width of the shelf is worked
 * out first, from the window or as a fixed value, and passed down, as it decides how many pictures
 * stand in a row. An empty answer, a failure and a search under way each have a view of their own
 * in the same shelf, so the frame around them stays.
 */
import chunk from 'lodash/chunk';
import { StyleSheet, useWindowDimensions } from 'react-native';
import { logEvent } from '../../core/analytics';
import type { FoundListing } from '../../core/callables';
import { LFP_BASE_FILTER } from '../../core/constants';
import { useNavigation } from '../../core/navigation';
import { useTranslation } from '../../i18n';
import { LoadingPanel } from '../../ui/data-handler/LoadingPanel';
import { Button, CompactEmptyView, FastImage, Spinner, useIsLargeScreen, View } from '../../ui/kit';
import { ListingsFailed } from './ListingsFailed';
import { useListings } from './useListings';
import { WelcomeSection } from './WelcomeSection';

/** A picture with the room around it. */
const CELL = 71;
/**
 * Times the pictures per row, this is the most that is drawn.
 */
const ROWS = 3;
/**
 * Holds 6 pictures in a row, as 450 / 71 is 6.3, and so 18 in all.
 */
const LARGE_WIDTH = 450;
/**
 * Taken off the window on small screens: a window of 360 leaves 345, which is 4 pictures in a row
 * and 12 in all.
 */
const SIDE_MARGINS = 15;

/** The pictures of those who look for players now, as a taste of the listings. */
export function CampaignsGrid() {
  const { t } = useTranslation();
  const isLarge = useIsLargeScreen();
  const window = useWindowDimensions();
  const { listings, isFailed, retry } = useListings(LFP_BASE_FILTER, 'CampaignsGrid callableLfpSearch');
  const width = isLarge ? LARGE_WIDTH : window.width - SIDE_MARGINS;

  // What was found is asked for before the failure, because `useListings` keeps its listings when
  // the connection goes and reports a failure beside them. An empty array is truthy, so the second
  // check catches "nobody" apart from "no answer yet".
  const drawContent = () => {
    if (listings?.length) return <Pictures listings={listings} width={width} />;
    if (listings) return <CompactEmptyView icon="compass-outline" textComponent={<ExploreButton />} />;
    return isFailed ? <ListingsFailed onRetry={retry} /> : <LoadingPanel view={Spinner} />;
  };
  return (
    <WelcomeSection
      title={t('client:welcome.discoverCampaignsTitle')}
      description={t(
        listings?.length === 0
          ? 'client:welcome.nobodyLooksForPlayers'
          : 'client:welcome.discoverCampaignsDesc',
      )}
      center={isLarge}
    >
      <View level="2" style={[layout.shelf, { width }]}>
        {drawContent()}
      </View>
    </WelcomeSection>
  );
}

function Pictures({ listings, width }: { listings: readonly FoundListing[]; width: number }) {
  // At least one, as `chunk` with a size of 0 gives no rows.
  const perRow = Math.max(1, Math.floor(width / CELL));
  // Those without a picture drop out before the cut, so they take no place from others. If none is
  // left, the button stands alone.
  const shown = listings.filter(({ avatarUrl }) => avatarUrl).slice(0, perRow * ROWS);
  // With 6 to a row, 14 pictures make rows of 6, 6 and 2, and the last gets 4 blank cells. The
  // first row has `place` 0 and so gets none. Every second row is shifted by 10.
  return (
    <>
      {chunk(shown, perRow).map((row, place) => (
        <View key={place} row justify="space-around" mv={10} ml={place % 2 ? 10 : 0}>
          {row.map(({ key, avatarUrl }) => (
            <FastImage key={key} source={{ uri: avatarUrl }} alt="" style={layout.picture} />
          ))}
          {/* In line with the rows above; a single row stands in the middle. */}
          {Array.from({ length: place && perRow - row.length }, (_, gap) => (
            <View key={gap} style={layout.picture} />
          ))}
        </View>
      ))}
      <View center mv={10}>
        <ExploreButton />
      </View>
    </>
  );
}

/** Where the filters are, which may hide those who look. */
function ExploreButton() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const explore = () => {
    navigation.navigate('LOOKING_FOR_PLAYERS_STACK');
    logEvent('WELCOME_DISCOVER_CAMPAIGNS');
  };
  return (
    <Button size="tiny" icon="compass-outline" onPress={explore}>
      {t('client:welcome.exploreMoreCampaigns')}
    </Button>
  );
}

const layout = StyleSheet.create({
  shelf: { alignSelf: 'center', borderRadius: 10 },
  picture: { width: 56, height: 56, borderRadius: 10 },
});
