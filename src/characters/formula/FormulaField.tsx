/*
 * Lets a formula be typed into the chat's input toolbar and shows above it what the formula gives.
 * The formula comes in through formulaQuestion and goes back as its answer on confirming, under
 * the field name it came with. At each change the text and its result are stored together;
 * FormulaResult draws the result and useResultAloud tells it after a pause. Template and character
 * come from the question if it carries them, or else from what is stored for the campaign.
 */
import { useRef, useState } from 'react';
import { type View as PlatformView, StyleSheet } from 'react-native';
import { useHeaderTitleOptions, useUnsavedChangesHeader } from '../../app/navigation/headerOptions';
import { CHAT_SENDER_TYPES } from '../../core/clientConstants';
import { FIELD_LIMITS } from '../../core/constants';
import { isIOS } from '../../core/env';
import { useNavigation } from '../../core/navigation';
import type { ScreenProps } from '../../core/routes';
import { useCampaign } from '../../data/app';
import { useTranslation } from '../../i18n';
import { countRoll, ROLL_ERROR } from '../../messaging/dice/rollMarkup';
import type { ChatSender } from '../../messaging/senders/chatSender';
import { calculateFormulaValue } from '../../messaging/sheets/recalculation';
import { FUNCTION_CHAR, MACRO_CHAR, MENTION_CHAR, SLASHES_CHAR } from '../../messaging/text/markers';
import { InputToolbar, type SuggestionsOptions, useChatSuggestions } from '../../ui/input-toolbar';
import { HR, KeyboardAvoidingView, Screen, ScrollView, useTheme } from '../../ui/kit';
import { formulaQuestion, useFormulaCharacter, useFormulaSheetTemplate } from './context';
import { FormulaDetails } from './FormulaDetails';
import { FormulaResult } from './FormulaResult';
import { useResultAloud } from './useResultAloud';

const { CHARACTER, GM } = CHAT_SENDER_TYPES;

/**
 * Kept outside the component so that the suggestions hook and the toolbar get one and the same
 * object at each drawing.
 */
const OPTIONS: SuggestionsOptions = {
  editingDiceExpressions: true,
  [MACRO_CHAR]: { hidden: true },
  [SLASHES_CHAR]: { hidden: true },
  [MENTION_CHAR]: { hidden: true },
  [FUNCTION_CHAR]: { disabled: false },
};

/** Where a formula is written, with what comes out of it. */
export function FormulaField({ route: { params } }: ScreenProps<'FORMULA_FIELD'>) {
  const { campaignId, characterId, fieldId } = params;
  const theme = useTheme();
  const { t } = useTranslation();
  const navigation = useNavigation();
  // Without a question shared is undefined: the text then starts empty, and confirming just leaves
  // the screen.
  const [shared, answer] = formulaQuestion.useQuestion();
  const [campaign] = useCampaign(campaignId);
  const sheetTemplate = useFormulaSheetTemplate(shared, campaignId);
  const character = useFormulaCharacter(shared, campaignId, characterId);

  const confirmButton = useRef<PlatformView>(null);
  const first = shared?.value ?? '';
  // Uses the template and character of the current drawing. The field name decides what is
  // calculated: modFormula gives the modifier, anything else the value.
  const calculate = (formula: string) =>
    calculateFormulaValue(
      formula,
      sheetTemplate?.sheetTemplate,
      character?.sheet,
      character?.inventory,
      fieldId,
      shared?.fieldName === 'modFormula' ? 'modifier' : 'value',
    );
  // Text and result live in one object so that they cannot drift apart. A new object at each
  // change also restarts the timer in useResultAloud, even if the result is the same.
  const [written, setWritten] = useState(() => ({ text: first, result: calculate(first) }));
  const { text, result } = written;
  useResultAloud(written);

  const item = sheetTemplate?.sheetTemplate?.find(({ id }) => id === fieldId);
  useHeaderTitleOptions(item?.label, t('client:formulaExpression.header'));
  // Compared with the first text, not with the last one: typing "2" after "1" and deleting it
  // again leaves nothing to confirm.
  useUnsavedChangesHeader(
    (release, leave = navigation.goBack) => {
      // The answer goes out before the screen is left, while the question is still at hand.
      if (shared) answer({ fieldName: shared.fieldName, value: text });
      release();
      leave();
    },
    text !== first,
    { label: t('shared:common.confirm').toUpperCase(), ref: confirmButton },
  );

  // The key is set after the spread because a character that came with the question may lack one.
  // Without an id or a character, the sender is the GM.
  const chatSender: ChatSender =
    characterId && character
      ? { type: CHARACTER, sender: { ...character, key: characterId } }
      : { type: GM, sender: GM };
  const suggestionsProps = useChatSuggestions({ campaign, sheetTemplate, character, options: OPTIONS });

  return (
    <Screen>
      <KeyboardAvoidingView flex behavior={isIOS ? 'padding' : undefined}>
        <ScrollView flex keyboardShouldPersistTaps="handled" contentContainerStyle={layout.body}>
          <FormulaResult result={result} hasDice={countRoll(`${SLASHES_CHAR}${text}${SLASHES_CHAR}`) > 0} />
          <HR marginHorizontal={0} marginVertical={16} color={theme.colorBasicTransparent200} />
          <FormulaDetails />
        </ScrollView>
        <InputToolbar
          campaignId={campaignId}
          chatSender={chatSender}
          suggestionsProps={suggestionsProps}
          suggestionsOptions={OPTIONS}
          initialValue={first}
          onChange={next => setWritten({ text: next, result: calculate(next) })}
          // Enter confirms nothing yet, but leads to where the next one does.
          onSend={() => {
            // After a failed formula Enter leaves the focus in the input, so that typing can go
            // on.
            if (result !== ROLL_ERROR) confirmButton.current?.focus();
          }}
          maxLength={FIELD_LIMITS.SHEET_FORMULA}
          clearInputOnSend={false}
          hideChatTools
          hideSendButton
          autoFocus
        />
      </KeyboardAvoidingView>
    </Screen>
  );
}

const layout = StyleSheet.create({
  body: { paddingHorizontal: 20, paddingTop: 24, paddingBottom: 24 },
});
