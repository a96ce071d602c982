/*
 * Gathers what `SheetList` needs to draw a character's values: the items of the campaign's
 * template, the user's rights to the fields of this character, and whether the template is still
 * loading. The page props go through untouched, since the list has to report its scrolling to
 * `StickyTabs`.
 */
import type { Character, SheetTemplateItem } from '../../core/records';
import { useCampaignPermissions } from '../../messaging/permissions/accessors';
import { ACTIONS } from '../../messaging/permissions/actions';
import { useSheetTemplate } from '../../messaging/sheets/accessors';
import type { StickyPageProps } from '../screen/stickyPages';
import { SheetList } from './SheetList';
import { useUnchangedProperties } from './useUnchangedProperties';

const { VIEW_HIDDEN, EDIT, EDIT_LOCKED } = ACTIONS.CHARACTER_FIELDS;
/**
 * One array for all renders without a template: a new one each time would look to the list like
 * changed items.
 */
const NONE: SheetTemplateItem[] = [];

interface Props {
  character: Character;
  campaignId: string;
  page: StickyPageProps;
}

/** A character's values, section by section, as its campaign's template orders them. */
export function CharacterSheet({ character, campaignId, page }: Props) {
  const { key: characterId, color } = character;
  const [template, { loading }] = useSheetTemplate(campaignId);
  const rights = useCampaignPermissions(campaignId, characterId);
  return (
    <SheetList
      items={template?.sheetTemplate ?? NONE}
      isLoading={loading}
      sheet={useUnchangedProperties(character.sheet)}
      characterColor={color}
      campaignId={campaignId}
      characterId={characterId}
      canEdit={rights[EDIT]}
      canEditLocked={rights[EDIT_LOCKED]}
      canViewHidden={rights[VIEW_HIDDEN]}
      page={page}
    />
  );
}
