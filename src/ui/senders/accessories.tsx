import { type ReactNode, useEffect, useState } from 'react';
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { CHAT_SENDER_TYPES } from '../../core/clientConstants';
import { catchUnknownError } from '../../core/errors';
import { host } from '../../core/host';
import { clearSyncData, ROUTE_NEW_NAMED_CHARACTER, useSyncData } from '../../core/syncData';
import { useUserCampaign } from '../../data/app';
import { useTranslation } from '../../i18n';
import { currentUserCampaignCrud } from '../../messaging/chats/userCampaigns';
import { useCampaignPermissions } from '../../messaging/permissions/accessors';
import { ACTIONS } from '../../messaging/permissions/actions';
import { keepFocus } from '../keepFocus';
import { AnimatedView, Icon, TouchableOpacity, useTheme, View } from '../kit';
import type { Keyframes } from '../kit/animation/keyframes';
import type { OnSenderSelected } from './selection';

interface AccessoryButtonProps {
  icon: string;
  color?: string;
  label: string;
  /** Of what can be on or off. */
  isOn?: boolean;
  onPress: () => void;
  style?: StyleProp<ViewStyle>;
}

const STILL: Keyframes = { 0: { scale: 1 }, 1: { scale: 1 } };
/** Two, as the same one would not play again. */
const BOUNCES: readonly Keyframes[] = [0, 1].map(() => ({
  0: { scale: 1 },
  0.3: { scale: 1.3 },
  0.6: { scale: 0.9 },
  0.8: { scale: 1.05 },
  1: { scale: 1 },
}));

/** Beside the name of a group. It springs when it is pressed. */
export function AccessoryButton({ icon, color, label, isOn, onPress, style }: AccessoryButtonProps) {
  const theme = useTheme();
  const [presses, setPresses] = useState(0);
  return (
    <TouchableOpacity
      accessibilityLabel={label}
      {...(isOn !== undefined && { 'aria-pressed': isOn })}
      hitSlop={10}
      {...keepFocus}
      onPress={() => {
        setPresses(presses + 1);
        onPress();
      }}
      style={style}
    >
      <AnimatedView animation={(presses > 0 && BOUNCES[presses % 2]) || STILL}>
        <View center style={[layout.accessory, { backgroundColor: theme.colorBasic800 }]}>
          <Icon name={icon} size={14} fill={color ?? theme.colorBasic100} />
        </View>
      </AnimatedView>
    </TouchableOpacity>
  );
}

interface NewNamedCharacterButtonProps {
  campaignId: string;
  /** Given what the popup has made. */
  onCreate: OnSenderSelected;
}

/** Makes named characters and leads to the list of them. */
export function NewNamedCharacterButton({ campaignId, onCreate }: NewNamedCharacterButtonProps): ReactNode {
  const { t } = useTranslation();
  const [created] = useSyncData(ROUTE_NEW_NAMED_CHARACTER);
  const [record] = useUserCampaign(campaignId);
  // A voice that the record does not know yet would be taken back at once.
  const isKnown = !!created && !!record?.lastNPCs?.includes(created);
  useEffect(() => {
    if (!isKnown) return;
    clearSyncData(ROUTE_NEW_NAMED_CHARACTER);
    onCreate(created, CHAT_SENDER_TYPES.NPC);
  }, [created, isKnown, onCreate]);

  if (!useCampaignPermissions(campaignId)[ACTIONS.CHARACTER.CREATE]) return null;
  return (
    <>
      <AccessoryButton
        icon="plus"
        label={t('client:campaign.namedCharacters.newNamedCharacter')}
        onPress={() => host.navigate('NAMED_CHARACTER', { campaignId })}
      />
      <AccessoryButton
        icon="settings-outline"
        label={t('client:campaign.namedCharacters.manage')}
        onPress={() => host.navigate('NAMED_CHARACTERS_SETTINGS', { campaignId })}
      />
    </>
  );
}

export function ShowOnlyFavoritesButton({ campaignId }: { campaignId: string }): ReactNode {
  const { t } = useTranslation();
  const theme = useTheme();
  const [record] = useUserCampaign(campaignId);
  const isOn = !!record?.showOnlyFavoriteChars;
  const toggle = () => {
    currentUserCampaignCrud(campaignId)
      .update({ showOnlyFavoriteChars: !isOn })
      .catch(catchUnknownError('toggleShowOnlyFavoriteChars ShowOnlyFavorites'));
  };
  if (!useCampaignPermissions(campaignId)[ACTIONS.CHARACTER.CREATE]) return null;
  return (
    <AccessoryButton
      icon={isOn ? 'star' : 'star-outline'}
      color={isOn ? theme.colorWarning500 : undefined}
      label={t('client:chat.charactersTray.onlyFavorites')}
      isOn={isOn}
      onPress={toggle}
    />
  );
}

const layout = StyleSheet.create({ accessory: { width: 24, height: 24, borderRadius: 12 } });
