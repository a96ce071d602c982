/*
 * Shows the dice pad and the two dice help texts behind three buttons. Two pieces of state decide
 * what is open: a flag for the pad, and a text for the help panel that lies across the bottom. A
 * roll runs from the pad through `onRoll`, which closes the pad and sends the text between double
 * slashes to the given campaign.
 */
import { useState } from 'react';
import { DiceRollerPad } from '../chat/dice-pad';
import type { ChatSender } from '../messaging/senders/chatSender';
import { sendMessageText } from '../messaging/queue/sending';
import { Button, View } from '../ui/kit';
import { ChatHelpText } from '../chat/help/ChatHelpText';
import { DiceSpecification } from '../chat/help';

export const DicePadTry = ({ campaignId }: { campaignId: string }) => {
  const [isOpen, setOpen] = useState(false);
  // Empty means no panel; 'chat' picks the chat help and any other text the specification.
  const [help, setHelp] = useState('');
  // Held here and not in the pad, so the chosen sender outlasts each closing of the pad.
  const [sender, setSender] = useState<ChatSender>({ type: 'ME', sender: 'ME' });
  return (
    <View row>
      <Button onPress={() => setOpen(true)}>Dice</Button>
      <Button onPress={() => setHelp('chat')}>Syntax</Button>
      <Button onPress={() => setHelp('dice')}>Specification</Button>
      {!!help && (
        <View level="1" style={{ position: 'absolute', left: 0, right: 0, bottom: 0, height: 780 }}>
          {help === 'chat' ? <View p={20}><ChatHelpText /></View> : <DiceSpecification />}
        </View>
      )}
      <DiceRollerPad
        campaignId={campaignId}
        visible={isOpen}
        onDismiss={() => setOpen(false)}
        sender={sender}
        onSenderChange={setSender}
        onRoll={text => { setOpen(false); void sendMessageText(campaignId, `//${text}//`); }}
        isPrivateChat={false}
      />
    </View>
  );
};
