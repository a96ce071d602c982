import { type ReactNode, useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import { CHAT_SENDER_TYPES } from '../../core/clientConstants';
import { getSendersBarKey, useSyncData } from '../../core/syncData';
import { useTranslation } from '../../i18n';
import { useCampaignPermissions } from '../../messaging/permissions/accessors';
import { ACTIONS } from '../../messaging/permissions/actions';
import { AvatarMe, GMAvatar } from '../avatar';
import { View } from '../kit';
import { AccessoryButton, NewNamedCharacterButton, ShowOnlyFavoritesButton } from './accessories';
import { Characterslist, NamedCharactersList } from './lists';
import type { OnSenderSelected } from './selection';
import { ToolkitGroup } from './ToolkitGroup';
import { Voice } from './Voice';

interface Props {
  campaignId: string;
  onSenderSelected: OnSenderSelected;
}

export function Me({ onSenderSelected }: Pick<Props, 'onSenderSelected'>) {
  const { t } = useTranslation();
  const name = t('client:chat.charactersTray.me');
  const { ME } = CHAT_SENDER_TYPES;
  return (
    <ToolkitGroup groupName={name}>
      <Voice name={name} hidesName onPress={() => onSenderSelected(ME, ME)}>
        <AvatarMe />
      </Voice>
    </ToolkitGroup>
  );
}

export function GM({ campaignId, onSenderSelected }: Props): ReactNode {
  const { t } = useTranslation();
  const name = t('client:chat.charactersTray.gm');
  const narrator = CHAT_SENDER_TYPES.GM;
  if (!useCampaignPermissions(campaignId)[ACTIONS.CHAT.SEND_MESSAGE_AS_NARRATOR]) return null;
  return (
    <ToolkitGroup groupName={name}>
      <Voice name={name} code={narrator} hidesName onPress={() => onSenderSelected(narrator, narrator)}>
        <GMAvatar />
      </Voice>
    </ToolkitGroup>
  );
}

/** The characters or, for who may speak as them, the names that the user has made. */
export function Characters({
  campaignId,
  onSenderSelected,
  hideCharactersToolbar,
}: Props & { hideCharactersToolbar?: boolean }) {
  const { t } = useTranslation();
  const canSendAsNPC = useCampaignPermissions(campaignId)[ACTIONS.CHAT.SEND_MESSAGE_AS_NPC];
  const [isWanted, setSwitched] = useSyncData(getSendersBarKey(campaignId), false);
  const isSwitched = isWanted && canSendAsNPC;
  useEffect(() => {
    if (isWanted && !canSendAsNPC) setSwitched(false);
  }, [isWanted, canSendAsNPC, setSwitched]);
  /** A bar that has just opened shows its list at once. */
  const [isAnimated, setAnimated] = useState(false);

  const label = t(`client:chat.charactersTray.${isSwitched ? 'namedCharacters' : 'characters'}`);
  const other = t(`client:chat.charactersTray.${isSwitched ? 'characters' : 'namedCharacters'}`);
  const toolbar = isSwitched ? (
    <NewNamedCharacterButton campaignId={campaignId} onCreate={onSenderSelected} />
  ) : (
    <ShowOnlyFavoritesButton campaignId={campaignId} />
  );
  const shared = { campaignId, onSenderSelected, skipAnimation: !isAnimated };
  return (
    <ToolkitGroup isLong groupName={label} accessoryRight={!hideCharactersToolbar && toolbar}>
      {canSendAsNPC && (
        <View justify="center" style={layout.switch}>
          <AccessoryButton
            icon="sync"
            label={other}
            onPress={() => {
              setAnimated(true);
              setSwitched(!isSwitched);
            }}
          />
        </View>
      )}
      <Characterslist {...shared} visible={!isSwitched} />
      {canSendAsNPC && <NamedCharactersList {...shared} visible={isSwitched} />}
    </ToolkitGroup>
  );
}

const layout = StyleSheet.create({ switch: { height: 46, marginHorizontal: 6 } });
