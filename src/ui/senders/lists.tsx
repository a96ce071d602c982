import { type ReactNode, useEffect, useState } from 'react';
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { CHAT_SENDER_TYPES } from '../../core/clientConstants';
import { useUserCampaign } from '../../data/app';
import { useTranslation } from '../../i18n';
import { useActiveCampaignCharacters } from '../../messaging/characters/activeCharacters';
import { getCharacterName, getNPCName } from '../../messaging/senders/codes';
import { Character, NPC } from '../avatar';
import { AnimatedView, Icon, Text, View } from '../kit';
import { ANIMATION_DURATION } from '../theme/motion';
import type { OnSenderSelected } from './selection';
import { Voice } from './Voice';

interface AnimatedContainerProps {
  visible: boolean;
  skipAnimation?: boolean;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** Comes only when what was there before has gone. */
export function AnimatedContainer({ visible, skipAnimation, style, children }: AnimatedContainerProps) {
  const [isShown, setShown] = useState(visible);
  const isAtOnce = visible && !!skipAnimation;
  if (isAtOnce && !isShown) setShown(true);
  useEffect(() => {
    if (isAtOnce) return undefined;
    const timer = setTimeout(() => setShown(visible), ANIMATION_DURATION);
    return () => clearTimeout(timer);
  }, [visible, isAtOnce]);

  if (!isShown) return null;
  const row = (
    <View row style={style}>
      {children}
    </View>
  );
  if (isAtOnce) return row;
  return <AnimatedView animation={visible ? 'fadeInUp' : 'fadeOutDown'}>{row}</AnimatedView>;
}

interface ListProps {
  visible: boolean;
  campaignId: string;
  onSenderSelected: OnSenderSelected;
  skipAnimation?: boolean;
}

const EmptyCharactersList = (given: Pick<ListProps, 'visible' | 'skipAnimation'>) => {
  const { t } = useTranslation();
  return (
    <AnimatedContainer {...given} style={layout.empty}>
      <Icon name="person-outline" size={20} />
      <Text category="c1" appearance="hint">
        {t('client:chat.charactersTray.emptyCharactersList')}
      </Text>
    </AnimatedContainer>
  );
};

/** The characters as whom the user may speak. */
export function Characterslist({ campaignId, onSenderSelected, ...shown }: ListProps) {
  const [characters, { loading }] = useActiveCampaignCharacters(campaignId, true, true);
  const [record] = useUserCampaign(campaignId);
  if (characters.length === 0) return loading ? null : <EmptyCharactersList {...shown} />;
  return (
    <AnimatedContainer {...shown}>
      {characters.map(character => (
        <Voice
          key={character.key}
          name={getCharacterName(character)}
          code={character.key}
          onPress={() => onSenderSelected(character, CHAT_SENDER_TYPES.CHARACTER)}
        >
          <Character
            character={character}
            isFavorite={!!record?.favoriteChars?.[character.key]}
            initialsOverAvatar={!!record?.showCharacterInitials}
          />
        </Voice>
      ))}
    </AnimatedContainer>
  );
}

/** The names that the user has made, the newest first. */
export function NamedCharactersList({ campaignId, onSenderSelected, ...shown }: ListProps) {
  const [record, { loading }] = useUserCampaign(campaignId);
  const codes = record?.lastNPCs ?? [];
  if (codes.length === 0) return loading ? null : <EmptyCharactersList {...shown} />;
  return (
    <AnimatedContainer {...shown}>
      {codes.map(code => (
        <Voice
          key={code}
          name={getNPCName(code)}
          code={code}
          onPress={() => onSenderSelected(code, CHAT_SENDER_TYPES.NPC)}
        >
          <NPC name={code} />
        </Voice>
      ))}
    </AnimatedContainer>
  );
}

const layout = StyleSheet.create({
  empty: { alignItems: 'center', gap: 6, height: 46, paddingHorizontal: 8 },
});
