import { useMemo } from 'react';
import { CHAT_SENDER_TYPES } from '../../core/clientConstants';
import { GM_COLOR } from '../../core/layout';
import { useUserId } from '../../core/store';
import { useUser } from '../../data/app';
import type { CampaignCharacter, LocalMessage, User } from '../../data/app/records';
import { getNPCName, isNarrator, isNPC } from '../../messaging/senders/codes';
import { getNamedCharColor } from '../../messaging/senders/colors';
import { useCampaignCharacter } from '../../messaging/senders/useCampaignCharacter';
import { getCharacterColor } from '../avatar/characters';
import type { Theme } from '../theme/processTheme';
import { useTheme } from '../theme/ThemeProvider';

const { USER, CHARACTER, NPC, GM } = CHAT_SENDER_TYPES;

export interface ChatMessageSender {
  type: typeof USER | typeof CHARACTER | typeof NPC | typeof GM;
  color?: string;
  /** Only where the user speaks in no other voice. */
  bubbleColor?: string;
  /** Of the voice; none where a character is no longer in the campaign. */
  name?: string;
  /** The name of the user who wrote. */
  user?: string;
  userId?: string;
  /** The sender code. */
  character?: string;
  /** The viewer wrote it. */
  sameUser: boolean;
}

type Voice = Pick<ChatMessageSender, 'type' | 'color' | 'bubbleColor' | 'name'>;

const getVoice = (
  code: string | undefined,
  entry: CampaignCharacter | undefined,
  user: User | undefined,
  isOwn: boolean,
  theme: Theme,
): Voice => {
  if (!code) {
    return {
      type: USER,
      color: isOwn ? theme.colorInfo700 : theme.colorBasic1100,
      bubbleColor: isOwn ? theme.colorInfo500 : theme.backgroundBasicColor3,
      name: user?.name,
    };
  }
  if (isNarrator(code)) return { type: GM, color: GM_COLOR, name: 'GM' };
  if (isNPC(code)) return { type: NPC, color: getNamedCharColor(code), name: getNPCName(code) };
  return entry
    ? { type: CHARACTER, color: getCharacterColor(entry.color), name: entry.name }
    : { type: USER, color: theme.backgroundBasicColor4 };
};

type Sent = Pick<LocalMessage, 'campaignId' | 'player' | 'character'>;

/** Who speaks in a message, as its header and the chat list show it. */
export const useChatMessageSender = (message: Sent | null | undefined): ChatMessageSender => {
  const theme = useTheme();
  const me = useUserId();
  const userId = message?.player || undefined;
  const character = message?.character || undefined;
  const isPresent = !!message;
  const [user] = useUser(userId);
  const [entry] = useCampaignCharacter(character && message?.campaignId, character);
  return useMemo(() => {
    const sameUser = !!userId && userId === me;
    const voice = isPresent
      ? getVoice(character, entry, user, sameUser, theme)
      : { type: USER, color: theme.backgroundBasicColor4 };
    return { ...voice, user: user?.name, userId, character, sameUser };
  }, [isPresent, userId, character, me, user, entry, theme]);
};
