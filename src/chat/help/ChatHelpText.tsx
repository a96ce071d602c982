import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { TUTORIAL_KEYS } from '../../app/guides/keys';
import { logEvent } from '../../core/analytics';
import { host } from '../../core/host';
import { useTranslation } from '../../i18n';
import { Bold, BR, Code, Italic, Link, StrikeThrough } from '../../ui/help';
import { Text } from '../../ui/kit';
import { canHover } from '../../ui/kit/pointer';

const openDiceSpecification = () => void host.navigate('DICE_SPECIFICATION');
const openFirstGuide = () => {
  const id = TUTORIAL_KEYS.STARTER.STARTING_IN;
  host.navigate('TUTORIAL_STACK', { screen: 'TUTORIAL', params: { id } });
  logEvent('GUIDE_ACCESSED', { guide: id });
};

const Line = ({ children }: { children: ReactNode }) => (
  <>
    <BR />
    {' • '}
    {children}
  </>
);

const Mark = ({ children }: { children: string }) => <Text appearance="hint">{children}</Text>;

const Sample = ({ children }: { children: string }) => (
  <Line>
    <Code>{`\u00a0${children}\u00a0`}</Code>
  </Line>
);

const Gap = () => (
  <>
    <BR />
    <BR />
  </>
);

/** How messages are written: formatting, rolls, values of the sheet, macros. */
export function ChatHelpText({ hideFormattingRules }: { hideFormattingRules?: boolean }) {
  const { t } = useTranslation();
  return (
    <Text style={layout.text}>
      {!hideFormattingRules && (
        <>
          <Bold>{t('client:help.chat.formatting')}</Bold> {t('client:help.chat.formattingDescription')}
          <Line>
            <Mark>*</Mark>
            <Bold>{t('client:help.chat.bold')}</Bold>
            <Mark>*</Mark>
          </Line>
          <Line>
            <Mark>_</Mark>
            <Italic>{t('client:help.chat.italic')}</Italic>
            <Mark>_</Mark>
          </Line>
          <Line>
            <Mark>~</Mark>
            <StrikeThrough>{t('client:help.chat.strikethrough')}</StrikeThrough>
            <Mark>~</Mark>
          </Line>
          <Gap />
        </>
      )}
      <Bold>{t('client:help.chat.inlineRolls')}</Bold> {t('client:help.chat.inlineRollsDescription')}
      <Sample>{t('client:help.chat.inlineExample1')}</Sample>
      <Sample>{t('client:help.chat.inlineExample2')}</Sample>
      <Sample>{t('client:help.chat.inlineExample3')}</Sample>
      <Gap />
      {t('client:help.chat.diceSpecification', {
        diceSpecification: (
          <Link accessibilityRole="link" onPress={openDiceSpecification}>
            {t('client:settings.app.diceSpecification')}
          </Link>
        ),
      })}
      <Gap />
      <Bold>{t('client:help.chat.sheetFields')}</Bold>{' '}
      {t('client:help.chat.sheetFieldsDescription', { fieldChar: <Bold>:</Bold>, inv: <Bold>inv-</Bold> })}
      <Sample>{t('client:help.chat.sheetFieldsExample')}</Sample>
      <Sample>{t('client:help.chat.sheetFieldsRoll')}</Sample>
      <Gap />
      <Bold>{t('client:help.chat.macros')}</Bold>{' '}
      {t('client:help.chat.macrosDescription', { macroChar: <Bold>#</Bold> })}
      {!hideFormattingRules && canHover() && (
        <>
          <Gap />
          <Bold>{t('client:help.chat.keys')}</Bold> {t('client:help.chat.keysDescription')}
        </>
      )}
      {!hideFormattingRules && (
        <>
          <Gap />
          <Link accessibilityRole="link" onPress={openFirstGuide}>
            {t('client:help.chat.howToPlay')}
          </Link>
        </>
      )}
    </Text>
  );
}

const layout = StyleSheet.create({ text: { lineHeight: 26 } });
