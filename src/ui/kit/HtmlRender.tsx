import { Children, type ComponentProps, Fragment, memo } from 'react';
import type { TextStyle } from 'react-native';
import { isWeb } from '../../core/env';
import { FONT_STYLES, MONOSPACE } from '../../core/layout';
import { stripHtml, unescapeText } from '../../messaging/text/escaping';
import { parseText, type Rule } from '../../messaging/text/parseText';
import { drawParts } from './drawParts';
import { Text } from './Text';

const inStyle = (tag: string, style: TextStyle, read = stripHtml): Rule<TextStyle> => ({
  pattern: new RegExp(`<${tag}>.*?</${tag}>`, 'g'),
  read: ([match]) => [{ mark: style, parts: [read(match)] }],
});

/** Players type what they read here: a comparison must show as "<", which the texts can only hold as an entity. */
const readCode = (match?: string | null) => unescapeText(stripHtml(match));

const CODE: TextStyle = { fontFamily: MONOSPACE, backgroundColor: 'rgba(0,0,0,0.1)' };
/** Up to this length it is typed as one thing, and stands in one line. */
const SHORT_CODE = 24;
const WHOLE_CODE = isWeb ? ({ ...CODE, whiteSpace: 'nowrap' } as TextStyle) : CODE;

/** No match reaches across a line break. */
const RULES: Rule<TextStyle>[] = [
  inStyle('b', FONT_STYLES.BOLD),
  inStyle('i', FONT_STYLES.ITALIC),
  { pattern: /<br>/g, read: () => ['\n'] },
  {
    pattern: /<code>.*?<\/code>/g,
    read: ([match]) => {
      const code = readCode(match);
      return [{ mark: code.length > SHORT_CODE ? CODE : WHOLE_CODE, parts: [code] }];
    },
  },
  { pattern: /<.*>.*<\/.*>/g, read: ([match]) => [stripHtml(match)] },
  { pattern: /&(?:amp|lt|gt|quot|#39);/g, read: ([match]) => [unescapeText(match)] },
];

/** Draws the few tags and entities that the app's translated texts hold. */
export const HtmlRender = memo(function HtmlRender({ children, ...rest }: ComponentProps<typeof Text>) {
  return (
    <Text {...rest}>
      {Children.toArray(children).map((child, place) =>
        typeof child === 'string' ? (
          <Fragment key={place}>
            {drawParts(parseText(child, RULES), ({ mark, parts }) => (
              <Text style={mark}>{parts as string[]}</Text>
            ))}
          </Fragment>
        ) : (
          child
        ),
      )}
    </Text>
  );
});
HtmlRender.displayName = 'HtmlRender';
