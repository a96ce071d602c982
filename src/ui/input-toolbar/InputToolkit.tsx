import { memo } from 'react';
import { StyleSheet } from 'react-native';
import rollDice from '../../../common/assets/images/chat/roll-dice.png';
import { logEvent } from '../../core/analytics';
import { catchUnknownError } from '../../core/errors';
import { host } from '../../core/host';
import { useTranslation } from '../../i18n';
import { EDITOR_CHAT_MESSAGE_PROPS, openImageSelector } from '../images';
import { Button, useTheme, View, VR } from '../kit';
import type { ButtonProps } from '../kit/Button';
import { SuggestionShortcuts } from './SuggestionShortcuts';
import { Tool } from './Tool';
import type { InputToolbarProps } from './types';

interface Props
  extends Pick<
    InputToolbarProps,
    | 'hideChatTools'
    | 'hideSendButton'
    | 'hideSuggestionShortcuts'
    | 'onDice'
    | 'onImage'
    | 'suggestionsOptions'
  > {
  sendButtonProps?: Partial<ButtonProps>;
  /** Of the send button. */
  disabled: boolean;
  onSend: () => void;
  /** Before something opens over the chat. */
  onLeave: () => void;
  /** Given the text that a shortcut types. */
  onSuggestion: (text: string) => void;
}

const openHelp = (isInEditor?: boolean) => {
  logEvent('OPEN_HELP_POPUP');
  if (isInEditor) host.navigate('CHAT_HELP', { hideFormattingRules: true });
  else host.navigate('FORMULA_FIELD_STACK', { screen: 'CHAT_HELP' });
};

const pickImage = async (onImage: (image: string) => void) => {
  const picked = await openImageSelector({ editorProps: EDITOR_CHAT_MESSAGE_PROPS });
  if (picked?.image) onImage(picked.image);
};

const Rule = () => <VR color={useTheme().colorBasicTransparent500} style={layout.rule} />;

/** The row under the text, which letters do not change. */
export const InputToolkit = memo(function InputToolkit({
  hideChatTools,
  hideSendButton,
  hideSuggestionShortcuts,
  sendButtonProps,
  suggestionsOptions,
  disabled,
  onDice,
  onImage,
  onSend,
  onLeave,
  onSuggestion,
}: Props) {
  const { t } = useTranslation();
  return (
    <View row align="center" style={layout.row}>
      {!hideChatTools && onDice && (
        <Tool
          image={rollDice}
          accessibilityLabel={t('client:chat.toolbar.dice')}
          onPress={() => {
            onLeave();
            onDice();
          }}
        />
      )}
      {!hideChatTools && onImage && (
        <Tool
          icon="image-outline"
          accessibilityLabel={t('client:chat.toolbar.picture')}
          onPress={() => {
            onLeave();
            pickImage(onImage).catch(catchUnknownError('ChatTools'));
          }}
        />
      )}
      {!hideChatTools && !hideSuggestionShortcuts && <Rule />}
      {!hideSuggestionShortcuts && (
        <SuggestionShortcuts options={suggestionsOptions} onPress={onSuggestion} />
      )}
      <Rule />
      <Tool
        icon="question-mark-circle-outline"
        accessibilityLabel={t('client:chat.toolbar.help')}
        onPress={() => openHelp(hideChatTools)}
      />
      <View flex />
      {!hideSendButton && (
        <Button
          size="small"
          icon="paper-plane-outline"
          accessibilityLabel={sendButtonProps?.children ? undefined : t('shared:common.send')}
          {...sendButtonProps}
          disabled={disabled}
          onPress={onSend}
          style={[layout.send, !sendButtonProps?.children && layout.plane]}
        />
      )}
    </View>
  );
});
InputToolkit.displayName = 'InputToolkit';

const layout = StyleSheet.create({
  row: { height: 48, marginHorizontal: -6 },
  rule: { marginHorizontal: 2, height: 20 },
  send: { marginHorizontal: 6 },
  plane: { width: 48 },
});
