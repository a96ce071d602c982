/*
 * Shows one character of a campaign, with its sheet, inventory and log as tabbed pages over the
 * avatar picture. The loaded character goes to the header and to `DataHandlerView`, and the pages
 * are drawn only once it is there. They share one animated value with the picture: `StickyTabs`
 * reports the offset of the selected page, which is written into the value that the background
 * receives.
 */
import { useState } from 'react';
import { Animated, useWindowDimensions } from 'react-native';
import { getReachableUrl } from '../../core/cloud';
import { MODAL_WIDTH } from '../../core/layout';
import type { Character } from '../../core/records';
import type { ScreenProps } from '../../core/routes';
import { useCampaign } from '../../data/app';
import { useTranslation } from '../../i18n';
import { findCharacter } from '../../messaging/permissions/roles';
import { useCharacterSheet } from '../../messaging/sheets/accessors';
import { DataHandlerView } from '../../ui/data-handler';
import { Screen } from '../../ui/kit';
import { useWidthByHeight } from '../../ui/kit/useWidthByHeight';
import { useCharacterInk } from '../characterInk';
import { CharacterInventory } from '../inventory/CharacterInventory';
import { CharacterLog } from '../log/CharacterLog';
import { CharacterSheet } from '../sheet/CharacterSheet';
import { CharacterBackground } from './CharacterBackground';
import { StickyTabs } from './StickyTabs';
import { useCharacterHeader } from './useCharacterHeader';

/** How far the pages reach into the picture. */
const OVERLAP = 120;
/**
 * Handed on as `headerOffset`, it matches the height of the bar in `TabButtons`. `StickyTabs` adds
 * the 60 at which the bar sticks, so its pages are laid out from 60 + 40 = 100 downwards, just
 * below the stuck bar.
 */
const BAR = 40;
/** Of the window, so that in a low one the pages begin above its edge. */
const MOST = 0.6;

interface Ids {
  campaignId: string;
  characterId: string;
}

/** Beside a chat, a press on another character's message changes the one that is shown. */
export const CharacterScreen = ({ route: { params } }: ScreenProps<'CHARACTER'>) => (
  <OneCharacter key={`${params.campaignId} ${params.characterId}`} {...params} />
);

/**
 * The key above holds both ids, so another character mounts this anew: the chosen tab and the
 * scroll offset start from the beginning instead of being carried over.
 */
function OneCharacter({ campaignId, characterId }: Ids) {
  const { t } = useTranslation();
  const [character, meta] = useCharacterSheet(campaignId, characterId);
  // Called before it is known whether there is a character, as a hook must be; the header then has
  // neither title nor button. The opacity of 0 leaves the header's ground see-through.
  useCharacterHeader(character, campaignId, 0);
  return (
    <Screen level="2">
      <DataHandlerView
        data={character}
        meta={meta}
        customProps={{
          emptyTitle: t('client:character.details.emptyTitle'),
          emptyText: <WhyEmpty campaignId={campaignId} characterId={characterId} />,
        }}
      >
        {character && <Pages character={character} campaignId={campaignId} />}
      </DataHandlerView>
    </Screen>
  );
}

function WhyEmpty({ campaignId, characterId }: Ids) {
  const { t } = useTranslation();
  const [campaign] = useCampaign(campaignId);
  // If the character isn't found, the empty object leaves `deleted` undefined and the general text
  // is chosen. Only an entry marked as deleted gets the text with its name.
  const { deleted, name = '' } = findCharacter(campaign, characterId) ?? {};
  return deleted ? t('client:character.refused.gone', { name }) : t('client:character.details.emptyText');
}

function Pages({ character, campaignId }: { character: Character; campaignId: string }) {
  const { t } = useTranslation();
  const { fill } = useCharacterInk(character.color);
  const uri = character.avatarUrl ? getReachableUrl(character.avatarUrl) : undefined;
  const ratio = useWidthByHeight(uri);
  const most = useWindowDimensions().height * MOST;
  // In a window 800 high the picture gets at most 480, and the bar then starts 480 - 120 = 360
  // below the place where it sticks. Without a picture the height is 0 and the offset -120, which
  // `StickyTabs` raises to 0: the bar stands at its sticking place from the start.
  const height = uri ? Math.min(MODAL_WIDTH * ratio, most) : 0;
  // Made once and kept for as long as the pages are mounted; a new value on each render would
  // forget the offset.
  const [scroll] = useState(() => new Animated.Value(0));
  const own = { character, campaignId };
  return (
    <>
      {uri && <CharacterBackground uri={uri} height={height} scroll={scroll} />}
      <StickyTabs
        headerOffset={BAR}
        topOffset={height - OVERLAP}
        swipeEnabled={false}
        tabColor={fill}
        onScrollOffsetChange={offset => scroll.setValue(offset)}
        tabs={[
          {
            title: t('client:titles.sheet'),
            icon: 'file-text-outline',
            isSectioned: true,
            page: page => <CharacterSheet {...own} page={page} />,
          },
          {
            title: t('client:titles.inventory'),
            icon: 'cube-outline',
            page: page => <CharacterInventory {...own} page={page} />,
          },
          {
            title: t('client:titles.log'),
            icon: 'clock-outline',
            // The only page that passes on whether it is selected. `StickyTabs` calls the
            // functions of the other tabs too, not just that of the chosen one.
            page: (page, isSelected) => <CharacterLog {...own} page={page} isSelected={isSelected} />,
          },
        ]}
      />
    </>
  );
}
