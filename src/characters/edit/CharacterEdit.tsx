/*
 * Creates a character or changes an existing one, through one shared form. The route decides by
 * whether it has a character id, and each way sets up an editor with its stored values and its
 * save, then hands it to `CharacterForm`. Creating sends the whole character under an id made
 * here, while changing sends the name and the edited fields.
 */
import { useState } from 'react';
import { useEditor } from '../../app/navigation/useEditor';
import { logEvent } from '../../core/analytics';
import { callableCharacterCreate, callableCharacterUpdate } from '../../core/callables';
import { CHAR_COLORS } from '../../core/constants';
import { CHARACTER_EDIT } from '../../core/formRules';
import { generateFirestoreId, generateNumber } from '../../core/ids';
import type { ScreenProps } from '../../core/routes';
import { Toast } from '../../core/toast';
import { useLastSeen } from '../../data/accessors/memo';
import { useTranslation } from '../../i18n';
import { useCampaignPermissions } from '../../messaging/permissions/accessors';
import { ACTIONS } from '../../messaging/permissions/actions';
import { useCharacterSheet } from '../../messaging/sheets/accessors';
import { DataHandlerView } from '../../ui/data-handler';
import { tellGone } from '../refused/offerText';
import { CharacterForm, type CharacterInfo } from './CharacterForm';

/**
 * Gives a place in the list of colours, which is what the colour picker holds, and not a colour
 * string.
 */
const drawColor = () => generateNumber(0, CHAR_COLORS.length - 1, false);

/** Creates a character when it is given none. */
export function CharacterEdit({ route: { params } }: ScreenProps<'CHARACTER_EDIT'>) {
  const { campaignId, characterId } = params;
  return characterId ? (
    <EditCharacter campaignId={campaignId} characterId={characterId} />
  ) : (
    <CreateCharacter campaignId={campaignId} />
  );
}

function CreateCharacter({ campaignId }: { campaignId: string }) {
  const { t } = useTranslation();
  // Made once: a save that is tried again, or followed by another, must not add a second one.
  const [characterId] = useState(generateFirestoreId);
  // Built once, so that the colour drawn for a new character stays the same through later renders.
  const [stored] = useState<CharacterInfo>(() => ({
    name: '',
    color: drawColor(),
    avatarUrl: null,
    players: {},
  }));
  const editor = useEditor({
    context: `CharacterEdit onSave ${campaignId}`,
    stored,
    rules: CHARACTER_EDIT,
    save: async character => {
      await callableCharacterCreate({ campaignId, characterId, character });
      logEvent('CHARACTER_CREATED');
      Toast.success(t('client:character.edit.characterCreated'));
    },
  });
  // Asked for the campaign alone, as there is no stored character yet that the permission could
  // depend on.
  const canAssign = useCampaignPermissions(campaignId)[ACTIONS.CHARACTER.ASSIGN];
  return <CharacterForm editor={editor} campaignId={campaignId} canAssign={canAssign} />;
}

function EditCharacter({ campaignId, characterId }: { campaignId: string; characterId: string }) {
  const { t } = useTranslation();
  const [found, meta] = useCharacterSheet(campaignId, characterId);
  // Keeps the form filled after the character has been removed. Whether it still exists is told by
  // `found` alone.
  const character = useLastSeen(found);
  // For a character stored without a colour. It is kept in state, as a colour drawn in each render
  // would keep changing the stored values.
  const [fallbackColor] = useState(drawColor);
  const editor = useEditor<CharacterInfo>({
    context: `CharacterEdit onSave ${campaignId} ${characterId}`,
    stored: {
      name: character?.name ?? '',
      color: character?.color ?? fallbackColor,
      avatarUrl: character?.avatarUrl ?? null,
      players: character?.players ?? {},
    },
    rules: CHARACTER_EDIT,
    isGone: !found,
    save: async ({ name }, edited) => {
      // There is nothing left to update, so the save ends here with the last name known, and
      // neither the event nor the success message follows.
      if (!found) return tellGone(character?.name ?? '', {});
      // The name goes along even when it was not touched. Other fields are sent only when they are
      // in `edited`, so that a player or picture changed elsewhere meanwhile is not written back
      // to its old state.
      await callableCharacterUpdate({ campaignId, characterId, character: { name, ...edited } });
      logEvent('CHARACTER_UPDATED');
      Toast.success(t('client:character.edit.characterUpdated'));
      return true;
    },
  });
  const canAssign = useCampaignPermissions(campaignId, characterId)[ACTIONS.CHARACTER.ASSIGN];
  return (
    <DataHandlerView data={character} meta={meta}>
      <CharacterForm editor={editor} campaignId={campaignId} canAssign={canAssign} />
    </DataHandlerView>
  );
}
