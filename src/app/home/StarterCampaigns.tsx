/*
 * Searches for campaigns that suit newcomers in the user's language and shows the chosen few as a
 * sideways list. Filters, search and choice follow one another, and each step is memoized on the
 * one before. If nothing is left after the choice, `FirstSteps` takes the place of the list, and
 * the description changes with it.
 */
import { useMemo } from 'react';
import { type ListRenderItem, StyleSheet } from 'react-native';
import type { FoundListing } from '../../core/callables';
import { getSyncTimestamp } from '../../core/clock';
import { i18n, useTranslation } from '../../i18n';
import { LoadingPanel } from '../../ui/data-handler/LoadingPanel';
import { HorizontalList, useIsLargeScreen } from '../../ui/kit';
import { CardShapes } from './CardRow';
import { FirstSteps } from './FirstSteps';
import { ListingsFailed } from './ListingsFailed';
import { StarterCampaignItem } from './StarterCampaignItem';
import { chooseStarters, getStarterFilters } from './starters';
import { useListings } from './useListings';
import { WelcomeSection } from './WelcomeSection';

/**
 * Outside the component, so the list gets the same function at every render.
 */
const drawItem: ListRenderItem<FoundListing> = ({ item }) => <StarterCampaignItem item={item} />;

/** Campaigns that suit a newcomer. */
export function StarterCampaigns() {
  const { t } = useTranslation();
  const language = i18n.resolvedLanguage ?? 'en';
  // The memo is needed, not just thrift: `useListings` searches anew for a new object, and its
  // answer causes a render, so filters built at each render would search without end. The time is
  // therefore read once per language.
  const filters = useMemo(() => getStarterFilters(language, getSyncTimestamp()), [language]);
  const { listings, isFailed, retry } = useListings(filters, 'StarterCampaigns callableLfpSearch');
  // Stays undefined until there is an answer, which keeps "not known yet" apart from "none".
  const starters = useMemo(() => listings && chooseStarters(listings, language), [listings, language]);
  // Also true when listings were found but none has a picture, because `chooseStarters` drops
  // those.
  const isEmpty = starters?.length === 0;
  const isLarge = useIsLargeScreen();

  // A failure or a placeholder shows only while there are no starters at all, so a lost connection
  // does not take away cards already found.
  const drawContent = () => {
    if (isEmpty) return <FirstSteps />;
    if (starters) {
      return (
        <HorizontalList
          data={starters}
          renderItem={drawItem}
          level={null}
          style={isLarge && layout.softEdges}
          contentContainerStyle={layout.cards}
        />
      );
    }
    return isFailed ? <ListingsFailed onRetry={retry} /> : <LoadingPanel view={CardShapes} />;
  };
  return (
    <WelcomeSection
      title={t('client:welcome.starterCampaignsTitle')}
      description={t(isEmpty ? 'client:welcome.chooseYourPath' : 'client:welcome.starterCampaignsDesc')}
      // Two cards alone would leave a hole beside them.
      center={isEmpty && isLarge}
    >
      {drawContent()}
    </WelcomeSection>
  );
}

/**
 * The fades are as wide as the paddings of `cards`, 10 at the left and 24 at the right, so at
 * either end of the scroll they lie over empty room and not over a card.
 */
const EDGES = 'linear-gradient(to right, transparent, black 10px, black calc(100% - 24px), transparent)';

const layout = StyleSheet.create({
  cards: { paddingLeft: 10, paddingRight: 24 },
  // In a very wide window the cards end before the window does. Browsers only.
  softEdges: { ...({ maskImage: EDGES } as object) },
});
