/*
 * Picks the avatar that fits the type of the sender, with the user's own picture for any type not
 * listed. For an NPC the character field is used as a name, for a character as an id.
 */
import { CHAT_SENDER_TYPES } from '../../core/clientConstants';
import { useCampaignCharacter } from '../../messaging/senders/useCampaignCharacter';
import { AvatarNPC, AvatarUser, Character, GMAvatar } from '../../ui/avatar';
import type { ChatMessageSender } from '../../ui/message';

/**
 * A component of its own, so that the hook runs for characters alone and not conditionally inside
 * the switch.
 */
const CharacterAvatar = ({ campaignId, characterId }: { campaignId: string; characterId?: string }) => (
  <Character character={useCampaignCharacter(campaignId, characterId)[0]} />
);

/** The picture of who speaks. */
export function SenderAvatar({ sender, campaignId }: { sender: ChatMessageSender; campaignId: string }) {
  const { type, character, userId } = sender;
  switch (type) {
    case CHAT_SENDER_TYPES.GM:
      return <GMAvatar />;
    case CHAT_SENDER_TYPES.NPC:
      return <AvatarNPC name={character ?? ''} displayIcon />;
    case CHAT_SENDER_TYPES.CHARACTER:
      return <CharacterAvatar campaignId={campaignId} characterId={character} />;
    default:
      return <AvatarUser userId={userId} />;
  }
}
