import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { TUTORIAL_KEYS } from '../../app/guides/keys';
import { logEvent } from '../../core/analytics';
import { host } from '../../core/host';
import { useTranslation } from '../../i18n';
import { Bold, Code, Italic, Link, Point, StrikeThrough } from '../../ui/help';
import { Text, View } from '../../ui/kit';
import { canHover } from '../../ui/kit/pointer';

const openDiceSpecification = () => void host.navigate('DICE_SPECIFICATION');
const openFirstGuide = () => {
  const id = TUTORIAL_KEYS.STARTER.STARTING_IN;
  host.navigate('TUTORIAL_STACK', { screen: 'TUTORIAL', params: { id } });
  logEvent('GUIDE_ACCESSED', { guide: id });
};

const Words = ({ children }: { children: ReactNode }) => <Text style={layout.words}>{children}</Text>;

const Line = ({ children }: { children: ReactNode }) => (
  <Point>
    <Words>{children}</Words>
  </Point>
);

const Mark = ({ children }: { children: string }) => <Text appearance="hint">{children}</Text>;

/** A line that is too long breaks before a roll, not in it. */
const keepRolls = (text: string) => text.replace(/\/\/.*?\/\//g, roll => roll.replaceAll(' ', '\u00a0'));

const Sample = ({ children }: { children: string }) => (
  <Line>
    <Code>{`\u00a0${keepRolls(children)}\u00a0`}</Code>
  </Line>
);

/** How messages are written: formatting, rolls, values of the sheet, macros. */
export function ChatHelpText({ hideFormattingRules }: { hideFormattingRules?: boolean }) {
  const { t } = useTranslation();
  return (
    <View style={layout.sections}>
      {!hideFormattingRules && (
        <View>
          <Words>
            <Bold>{t('client:help.chat.formatting')}</Bold> {t('client:help.chat.formattingDescription')}
          </Words>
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
        </View>
      )}
      <View>
        <Words>
          <Bold>{t('client:help.chat.inlineRolls')}</Bold> {t('client:help.chat.inlineRollsDescription')}
        </Words>
        <Sample>{t('client:help.chat.inlineExample1')}</Sample>
        <Sample>{t('client:help.chat.inlineExample2')}</Sample>
        <Sample>{t('client:help.chat.inlineExample3')}</Sample>
      </View>
      <Words>
        {t('client:help.chat.diceSpecification', {
          diceSpecification: (
            <Link accessibilityRole="link" onPress={openDiceSpecification}>
              {t('client:settings.app.diceSpecification')}
            </Link>
          ),
        })}
      </Words>
      <View>
        <Words>
          <Bold>{t('client:help.chat.sheetFields')}</Bold>{' '}
          {t('client:help.chat.sheetFieldsDescription', {
            fieldChar: <Bold>:</Bold>,
            inv: <Bold>inv-</Bold>,
          })}
        </Words>
        <Sample>{t('client:help.chat.sheetFieldsExample')}</Sample>
        <Sample>{t('client:help.chat.sheetFieldsRoll')}</Sample>
      </View>
      <Words>
        <Bold>{t('client:help.chat.macros')}</Bold>{' '}
        {t('client:help.chat.macrosDescription', { macroChar: <Bold>#</Bold> })}
      </Words>
      {!hideFormattingRules && canHover() && (
        <Words>
          <Bold>{t('client:help.chat.keys')}</Bold> {t('client:help.chat.keysDescription')}
        </Words>
      )}
      {!hideFormattingRules && (
        <Words>
          <Link accessibilityRole="link" onPress={openFirstGuide}>
            {t('client:help.chat.howToPlay')}
          </Link>
        </Words>
      )}
    </View>
  );
}

const layout = StyleSheet.create({ sections: { gap: 24 }, words: { lineHeight: 26 } });
