import { memo, type ReactNode, useCallback, useMemo, useState } from 'react';
import type { TextStyle } from 'react-native';
import { FONT_STYLES } from '../../core/layout';
import { type Translate, useTranslation } from '../../i18n';
import {
  checkHasRoll,
  checkIsRoll,
  DICE_ICON,
  type MessageMark,
  parseMessage,
} from '../../messaging/display/messageText';
import type { MarkedPart } from '../../messaging/text/parseText';
import { drawParts } from '../kit/drawParts';
import { Popover } from '../kit/Popover';
import { type KitTextProps, Text } from '../kit/Text';
import { CharacterOnlyName, UserOnlyName } from '../names';
import { LINK_PRESSES } from './linkPresses';
import { RollPopover } from './RollPopover';
import { RollResultPill } from './RollResultPill';

export interface MessageParsedProps extends Omit<KitTextProps, 'children' | 'color'> {
  /** As it is stored. */
  text?: string | null;
  /** A roll of the dice pad of old. */
  dice?: boolean | null;
  color?: string;
  campaignId?: string;
  /** The sender code. */
  character?: string | null;
  /** The message is the viewer's own. */
  sameUser?: boolean;
  disableTextFormatting?: boolean;
  /** Rolls are spelled out instead of opening on a press. */
  showRollResult?: boolean;
  disableEvents?: boolean;
}

type Mention = Extract<MessageMark, { type: 'mention' }>;

/** The current name of who is meant. */
const renderMention = ({ kind, id }: Mention, campaignId: string | undefined, t: Translate): ReactNode => {
  if (kind === 'P') return <UserOnlyName userId={id} hideWarriorBadge />;
  if (kind === 'C') return <CharacterOnlyName campaignId={campaignId} characterId={id} />;
  return kind === 'GM' ? t('shared:terms.gm') : '"Unknown Mention"';
};

const FORMATS: Record<'bold' | 'italic' | 'strike', TextStyle> = {
  bold: FONT_STYLES.BOLD,
  italic: FONT_STYLES.ITALIC,
  strike: { textDecorationLine: 'line-through' },
};
/** There is no face that is both: the bold one is slanted. */
const ITALIC_IN_BOLD: TextStyle = { fontStyle: 'italic' };

/** A message text as people read it. */
export const MessageParsed = memo(function MessageParsed({
  text,
  dice,
  color,
  campaignId,
  character,
  sameUser,
  disableTextFormatting,
  showRollResult,
  disableEvents,
  ...rest
}: MessageParsedProps) {
  const { t } = useTranslation();
  const [visible, setVisible] = useState(false);
  const [rollText, setRollText] = useState<string>();
  const parts = useMemo(
    () => parseMessage((dice ? DICE_ICON : '') + (text ?? ''), disableTextFormatting),
    [text, dice, disableTextFormatting],
  );
  const isAlone = useMemo(() => checkIsRoll(parts), [parts]);
  const onRollPressed = useCallback((markup: string) => {
    setRollText(markup);
    setVisible(true);
  }, []);

  const renderRollResult = (markup: string) => (
    <RollResultPill
      rollText={markup}
      disabled={disableEvents}
      color={color}
      character={character}
      sameUser={sameUser}
      visible={visible && markup === rollText}
      showRollResult={showRollResult}
      isAlone={isAlone}
      onRollPressed={onRollPressed}
    />
  );

  const createDraw =
    (isBold: boolean) =>
    ({ mark, parts: inner }: MarkedPart<MessageMark>): ReactNode => {
      switch (mark.type) {
        case 'roll':
          return renderRollResult(mark.markup);
        case 'mention':
          return renderMention(mark, campaignId, t);
        case 'link': {
          const press = () => void LINK_PRESSES[mark.kind](mark.target);
          return (
            <Text
              {...(!disableEvents && { accessibilityRole: 'link', onPress: press })}
              style={{ textDecorationLine: 'underline' }}
            >
              {inner as string[]}
            </Text>
          );
        }
        default:
          return (
            <Text style={isBold && mark.type === 'italic' ? ITALIC_IN_BOLD : FORMATS[mark.type]}>
              {drawParts<MessageMark>(inner, createDraw(isBold || mark.type === 'bold'))}
            </Text>
          );
      }
    };

  const content = (
    <Text {...rest} color={color}>
      {drawParts<MessageMark>(parts, createDraw(false))}
    </Text>
  );
  if (disableEvents || showRollResult || dice || !checkHasRoll(parts)) return content;
  return (
    <Popover
      isText
      anchor={() => content}
      anchorStyle={{ flexShrink: 1 }}
      visible={visible}
      placement="top"
      onBackdropPress={() => setVisible(false)}
      style={{ maxWidth: 300 }}
    >
      {!!rollText && <RollPopover rollText={rollText} />}
    </Popover>
  );
});
MessageParsed.displayName = 'MessageParsed';
