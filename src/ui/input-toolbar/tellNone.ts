import { host } from '../../core/host';
import { Toast } from '../../core/toast';
import { type TextKey, t } from '../../i18n';
import type { SuggestionsMap } from '../../messaging/suggestions/types';
import { ATTRIBUTE_CHAR, MACRO_CHAR } from '../../messaging/text/markers';

interface Source {
  text: TextKey;
  title: TextKey;
  open: (campaignId: string) => void;
}

/** What a campaign may lack, and where it is made. */
const SOURCES = new Map<string, Source>([
  [
    MACRO_CHAR,
    {
      text: 'client:macro.list.noMacros',
      title: 'client:titles.macros',
      open: (campaignId: string) =>
        host.navigate('CAMPAIGN_SETTINGS_STACK', { screen: 'CAMPAIGN_MACROS', params: { campaignId } }),
    },
  ],
  [
    ATTRIBUTE_CHAR,
    {
      text: 'client:character.details.emptyText',
      title: 'client:titles.sheetTemplate',
      open: (campaignId: string) =>
        host.navigate('CAMPAIGN_SHEET_TEMPLATE_STACK', {
          screen: 'CAMPAIGN_SHEET_TEMPLATE',
          params: { campaignId },
        }),
    },
  ],
]);

/** A shortcut that has nothing to offer would seem dead. True when it told so: the marker alone would say nothing. */
export const tellNone = (marker: string, suggestions: SuggestionsMap, campaignId: string) => {
  const source = SOURCES.get(marker);
  if (!source || [...suggestions.keys()].some(key => key.startsWith(marker))) return false;
  Toast.info(t(source.text), { text: t(source.title), onPress: () => source.open(campaignId) });
  return true;
};
