/*
 * Holds the content of the guides and builds one on demand. getTutorialByKey picks a builder by
 * key, the builder names its category, texts and pictures, and build turns each picture into a
 * step whose texts are looked up by guide name and page number. Nothing is cached: each call gives
 * a new object in the language of that moment, so callers should not rely on its identity. A new
 * guide needs a key in TUTORIAL_KEYS, its texts under the guides: prefix, a builder and an entry
 * in BUILDERS.
 */
import type { ReactElement } from 'react';
import type { ImageSourcePropType } from 'react-native';
import books from '../../../common/assets/images/guides/books.png';
import chars from '../../../common/assets/images/guides/chars.png';
import dice from '../../../common/assets/images/guides/dice.png';
import lady from '../../../common/assets/images/guides/lady.png';
import macros from '../../../common/assets/images/guides/macros.png';
import campaignOverview from '../../../common/assets/images/guides/pages/campaign-overview.png';
import charSheet1 from '../../../common/assets/images/guides/pages/char-sheet-1.png';
import charSheet2 from '../../../common/assets/images/guides/pages/char-sheet-2.png';
import charSheet3 from '../../../common/assets/images/guides/pages/char-sheet-3.png';
import chars1 from '../../../common/assets/images/guides/pages/chars-1.png';
import chars2 from '../../../common/assets/images/guides/pages/chars-2.png';
import chars3 from '../../../common/assets/images/guides/pages/chars-3.png';
import createCampaign from '../../../common/assets/images/guides/pages/create-campaign.png';
import dice1 from '../../../common/assets/images/guides/pages/dice-1.png';
import dice2 from '../../../common/assets/images/guides/pages/dice-2.png';
import dice3 from '../../../common/assets/images/guides/pages/dice-3.png';
import findingCampaigns from '../../../common/assets/images/guides/pages/finding-campaigns.png';
import howToStart from '../../../common/assets/images/guides/pages/how-to-start.png';
import howToStart2 from '../../../common/assets/images/guides/pages/how-to-start-2.png';
import howToStart3 from '../../../common/assets/images/guides/pages/how-to-start-3.png';
import howToStart4 from '../../../common/assets/images/guides/pages/how-to-start-4.png';
import inviteFriends from '../../../common/assets/images/guides/pages/invite-friends.png';
import listingCampaigns from '../../../common/assets/images/guides/pages/listing-campaigns.png';
import macros1 from '../../../common/assets/images/guides/pages/macros-1.png';
import macros2 from '../../../common/assets/images/guides/pages/macros-2.png';
import macros3 from '../../../common/assets/images/guides/pages/macros-3.png';
import sheetTemplate from '../../../common/assets/images/guides/sheet-template.png';
import woodenSign from '../../../common/assets/images/guides/wooden-sign.png';
import { type TextKey, t } from '../../i18n';
import { BR, Bullet, RollTest } from '../../ui/help';
import { type GuideCategory, type GuideKey, TUTORIAL_KEYS } from './keys';

/**
 * One page as TutorialStep draws it.
 */
export interface GuideStep {
  title: string;
  /** A text may hold the tags of `HtmlRender`. */
  text: string | ReactElement;
  /**
   * Must differ from that of every other page, which the test checks.
   */
  image: ImageSourcePropType;
  /** "contain" when absent. */
  imageResizeMode?: 'cover';
  /** Below the text. */
  FooterComponent?: ReactElement;
}

/**
 * A guide ready to be drawn, with its texts already translated.
 */
export interface Guide {
  /**
   * Also the name under which the user's finishing time is stored.
   */
  key: GuideKey;
  title: string;
  /**
   * Shown under the title in the list of guides.
   */
  description: string;
  category: GuideCategory;
  icon: ImageSourcePropType;
  steps: GuideStep[];
}

/**
 * A bare picture is enough when title and text come from the translations. The object form adds to
 * them or replaces them.
 */
type Page = ImageSourcePropType | (Partial<GuideStep> & Pick<GuideStep, 'image'>);

/**
 * Takes the name out of each text key of this form: 'guides:macros.title' gives 'macros'. Keys of
 * another form, such as 'guides:categories.starter', drop out, so a misspelt name does not
 * compile.
 */
type GuideName<Key = TextKey> = Key extends `guides:${infer Name}.title` ? Name : never;

const toStep = (name: GuideName, page: Page, number: number): GuideStep => {
  // A picture source has no image field of its own, so that field tells the two forms apart.
  const special = typeof page === 'object' && 'image' in page ? page : { image: page };
  // For rollingDice, page 2 and 'Title' this reads 'guides:rollingDice.step2Title'. The cast hides
  // a missing key from the compiler, and it is the test that finds it.
  const read = (part: 'Title' | 'Desc') => t(`guides:${name}.step${number}${part}` as TextKey);
  // The page's own fields come last and win. Desc is read only when the page brings no text, as
  // the third page of sheetTemplate has no such single entry.
  return { title: read('Title'), text: special.text ?? read('Desc'), ...special };
};

/** Its texts are those of the language in which it is built. */
const build = (
  category: GuideCategory,
  key: GuideKey,
  name: GuideName,
  icon: ImageSourcePropType,
  pages: readonly Page[],
): Guide => {
  // Pages are numbered from 1 in the text keys but from 0 in the array, so the order of the
  // pictures must match that of the texts.
  return {
    key,
    title: t(`guides:${name}.title`),
    description: t(`guides:${name}.description`),
    category,
    icon,
    steps: pages.map((page, place) => toStep(name, page, place + 1)),
  };
};

const { STARTER, CAMPAIGN } = TUTORIAL_KEYS;

export const getStarterStartingIn = () =>
  build('STARTER', STARTER.STARTING_IN, 'startingIn', woodenSign, [howToStart, howToStart4, howToStart3]);

export const getStarterCreatingCampaign = () =>
  build('STARTER', STARTER.CREATING_CAMPAIGN, 'creatingCampaign', books, [
    createCampaign,
    campaignOverview,
    inviteFriends,
  ]);

/**
 * The first picture fills its space to the edges, and for that TutorialStep also puts a dark
 * ground behind the panel's corners.
 */
export const getStarterNotAlone = () =>
  build('STARTER', STARTER.NOT_ALONE, 'notAlone', lady, [
    { image: findingCampaigns, imageResizeMode: 'cover' },
    howToStart2,
    listingCampaigns,
  ]);

/**
 * A list instead of one text. Its parts are translated when it is drawn, not when the guide is
 * built. As it is not a string, the Tutorial screen announces only the title of this page.
 */
const FieldTypes = () => (
  <>
    {t('guides:sheetTemplate.step3Desc1')}
    <BR />
    <Bullet>{t('guides:sheetTemplate.step3Desc2')}</Bullet>
    <Bullet>{t('guides:sheetTemplate.step3Desc3')}</Bullet>
    <Bullet>{t('guides:sheetTemplate.step3Desc4')}</Bullet>
  </>
);

export const getCampaignSheetTemplate = () =>
  build('CAMPAIGN', CAMPAIGN.SHEET_TEMPLATE, 'sheetTemplate', sheetTemplate, [
    charSheet1,
    charSheet2,
    { image: charSheet3, text: <FieldTypes /> },
  ]);

export const getCampaignCharacterNpc = () =>
  build('CAMPAIGN', CAMPAIGN.CHARACTERS_NPCS, 'charactersNpcs', chars, [chars1, chars2, chars3]);

/**
 * The second page carries a roll to try out below its text.
 */
export const getCampaignRollingDice = () =>
  build('CAMPAIGN', CAMPAIGN.ROLLING_DICE, 'rollingDice', dice, [
    dice1,
    { image: dice2, FooterComponent: <RollTest initialValue="2d10 + 3" /> },
    dice3,
  ]);

export const getCampaignMacros = () =>
  build('CAMPAIGN', CAMPAIGN.MACROS, 'macros', macros, [macros1, macros2, macros3]);

/**
 * Holds functions rather than finished guides, so that loading this module translates nothing and
 * a change of language takes effect at the next call. The type demands an entry for every
 * GuideKey.
 */
const BUILDERS: Readonly<Record<GuideKey, () => Guide>> = {
  [STARTER.STARTING_IN]: getStarterStartingIn,
  [STARTER.CREATING_CAMPAIGN]: getStarterCreatingCampaign,
  [STARTER.NOT_ALONE]: getStarterNotAlone,
  [CAMPAIGN.SHEET_TEMPLATE]: getCampaignSheetTemplate,
  [CAMPAIGN.CHARACTERS_NPCS]: getCampaignCharacterNpc,
  [CAMPAIGN.ROLLING_DICE]: getCampaignRollingDice,
  [CAMPAIGN.MACROS]: getCampaignMacros,
};

/** Nothing for any other key, as an old link may hold. */
export const getTutorialByKey = (key: string) =>
  Object.hasOwn(BUILDERS, key) ? BUILDERS[key as GuideKey]() : undefined;
