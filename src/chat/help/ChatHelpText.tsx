import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { host } from '../../core/host';
import { useTranslation } from '../../i18n';
import { Bold, BR, Code, Italic, Link, StrikeThrough } from '../../ui/help';
import { Text } from '../../ui/kit';
import { pressText } from '../../ui/message';

const openDiceSpecification = () => void host.navigate('DICE_SPECIFICATION');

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
  const read = (key: string) => t(`client:help.chat.${key}`);
  return (
    <Text style={layout.text}>
      {!hideFormattingRules && (
        <>
          <Bold>{read('formatting')}</Bold> {read('formattingDescription')}
          <Line>
            <Mark>*</Mark>
            <Bold>{read('bold')}</Bold>
            <Mark>*</Mark>
          </Line>
          <Line>
            <Mark>_</Mark>
            <Italic>{read('italic')}</Italic>
            <Mark>_</Mark>
          </Line>
          <Line>
            <Mark>~</Mark>
            <StrikeThrough>{read('strikethrough')}</StrikeThrough>
            <Mark>~</Mark>
          </Line>
          <Gap />
        </>
      )}
      <Bold>{read('inlineRolls')}</Bold> {read('inlineRollsDescription')}
      <Sample>{read('inlineExample1')}</Sample>
      <Sample>{read('inlineExample2')}</Sample>
      <Sample>{read('inlineExample3')}</Sample>
      <Gap />
      {t('client:help.chat.diceSpecification', {
        diceSpecification: (
          <Link {...pressText('link', openDiceSpecification)}>
            {t('client:settings.app.diceSpecification')}
          </Link>
        ),
      })}
      <Gap />
      <Bold>{read('sheetFields')}</Bold>{' '}
      {t('client:help.chat.sheetFieldsDescription', { fieldChar: <Bold>:</Bold>, inv: <Bold>inv-</Bold> })}
      <Sample>{read('sheetFieldsExample')}</Sample>
      <Gap />
      <Bold>{read('macros')}</Bold> {t('client:help.chat.macrosDescription', { macroChar: <Bold>#</Bold> })}
    </Text>
  );
}

const layout = StyleSheet.create({ text: { lineHeight: 26 } });
