/*
 * Mounts the message toolbar three times, as used for chat, for writing a macro and for a sheet
 * formula. `Written` wraps each one: it builds the suggestions from the sample campaign, sheet and
 * character, passes them to the toolbar and prints what was sent beside the title. The samples
 * depend on one another through ids and short names, so a change in one usually needs a look at
 * the others.
 */
import { useState } from 'react';
import { Provider } from 'react-redux';
import macrosPicture from '../../common/assets/images/menu/macros.png';
import { CHAT_SENDER_TYPES } from '../core/clientConstants';
import { CHARACTER_SHEET_FIELD_TYPES, FIELD_LIMITS } from '../core/constants';
import { store } from '../core/store';
import { useTranslation } from '../i18n';
import { type ChatSender, DEFAULT_CHAT_SENDER } from '../messaging/senders/chatSender';
import type { SheetTemplateItem } from '../messaging/sheets/records';
import { FUNCTION_CHAR, MACRO_CHAR, MENTION_CHAR, SLASHES_CHAR } from '../messaging/text/markers';
import {
  InputToolbar,
  type InputToolbarProps,
  type SuggestionsOptions,
  useChatSuggestions,
} from '../ui/input-toolbar';
import { Text, View } from '../ui/kit';

/**
 * For the game master the same constant is both type and sender, whereas a character's sender is a
 * record.
 */
const GM: ChatSender = { type: CHAT_SENDER_TYPES.GM, sender: CHAT_SENDER_TYPES.GM };
const VESPER: ChatSender = {
  type: CHAT_SENDER_TYPES.CHARACTER,
  sender: { key: 'vesper', name: 'Vesper', color: 4, players: { me: true } },
};

/**
 * Makes a number field with a modifier unless told otherwise. `more` is spread last so that it can
 * override the defaults, as 'Stress' does with `haveModifier: false`.
 */
const property = (id: string, label: string, more?: Partial<SheetTemplateItem>): SheetTemplateItem => ({
  id,
  label,
  type: CHARACTER_SHEET_FIELD_TYPES.NUMBER,
  haveModifier: true,
  ...more,
});
/**
 * Three labels begin with 'Str', so typing those letters meets a field with a `ref`, a hidden one
 * and one with neither. The refs are the names that the sample texts write between colons, as in
 * `:str:`.
 */
const sheetTemplate = {
  sheetTemplate: [
    property('a', 'Strength', { ref: 'str' }),
    property('b', 'Stress', { haveModifier: false, hidden: true }),
    property('c', 'Strange luck'),
    property('d', 'Dexterity', { ref: 'dex' }),
  ],
};
/**
 * Keys of `sheet` are the ids in the template: `a` is Strength, `c` is Strange luck, and the other
 * two have no value. Strength 16 fits the formula sample: floor((16 - 10) / 2) is 3, the same as
 * the modifier given here.
 */
const character = {
  sheet: { a: { value: 16, modifier: 3 }, c: { value: 0, modifier: -1 } },
  inventory: { rope: { name: 'Silk rope', value: 50, quantity: 1 } },
};
/**
 * The second macro has the same text that the macro toolbar starts with.
 */
const campaign = {
  macros: {
    a: { name: 'Death Save', value: '*Between here and the far shore:* //d20//' },
    b: { name: 'Initiative', value: '//d20 + :dex-mod:// and I am already moving.' },
  },
};

/**
 * The keys are the marker characters themselves, so each setting belongs to the suggestions of one
 * marker. Macros, dice slashes and mentions are hidden here, and functions are switched on.
 */
const FORMULA: SuggestionsOptions = {
  editingDiceExpressions: true,
  [MACRO_CHAR]: { hidden: true },
  [SLASHES_CHAR]: { hidden: true },
  [MENTION_CHAR]: { hidden: true },
  [FUNCTION_CHAR]: { disabled: false },
};
/**
 * Hides macros and mentions but leaves the slashes alone, since a macro may contain rolls.
 */
const MACRO: SuggestionsOptions = { [MACRO_CHAR]: { hidden: true }, [MENTION_CHAR]: { hidden: true } };

/**
 * The omitted props are those that this wrapper sets itself, so a caller can't pass a second
 * version of them.
 */
function Written({
  title,
  options,
  ...rest
}: { title: string; options?: SuggestionsOptions } & Omit<
  InputToolbarProps,
  'campaignId' | 'suggestionsProps' | 'suggestionsOptions'
>) {
  // The same `options` go to this hook and to the toolbar below; give both the same object, or the
  // two would work from different settings.
  const suggestionsProps = useChatSuggestions({ campaign, sheetTemplate, character, options });
  // Shown after the title as proof of sending. A toolbar without a send button gets no `onSend` at
  // all, even if a caller passes one, because that prop comes after the spread.
  const [sent, setSent] = useState('');
  return (
    <View flex justify="space-between">
      <Text category="p2" appearance="hint" m={12}>
        {title} {sent}
      </Text>
      <InputToolbar
        campaignId="gallery"
        {...rest}
        onSend={rest.hideSendButton ? undefined : setSent}
        suggestionsProps={suggestionsProps}
        suggestionsOptions={options}
      />
    </View>
  );
}

/** The toolbar as its users show it. */
export default function InputToolbars() {
  // Needed only for the label of the macro toolbar's button.
  const { t } = useTranslation();
  return (
    <Provider store={store}>
      <Written title="Chat" chatSender={VESPER} onDice={() => undefined} maxLength={FIELD_LIMITS.MSG} />
      <Written
        title="Macro"
        options={MACRO}
        chatSender={DEFAULT_CHAT_SENDER}
        hideChatTools
        clearInputOnSend={false}
        initialValue="//d20 + :dex-mod:// and I am already moving."
        sendButtonProps={{ iconImage: macrosPicture, children: t('client:macro.formula.test') }}
        maxLength={FIELD_LIMITS.MACRO_VALUE}
      />
      <Written
        title="Formula"
        options={FORMULA}
        chatSender={GM}
        hideChatTools
        hideSendButton
        autoFocus
        initialValue="floor((:str: - 10) / 2)"
        maxLength={FIELD_LIMITS.SHEET_FORMULA}
      />
    </Provider>
  );
}
