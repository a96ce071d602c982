import { Children, type ComponentProps, Fragment, memo, type ReactNode } from 'react';
import { Text as PlatformText, type TextStyle } from 'react-native';
import { FONT_STYLES, MONOSPACE } from '../../core/layout';
import { stripHtml, unescapeText } from '../../messaging/text/escaping';
import { Text } from './Text';

const code = { fontFamily: MONOSPACE, backgroundColor: 'rgba(0,0,0,0.1)' };

// The platform's text takes size and colour from the text around it.
const inStyle = (style: TextStyle) => (match: string) => (
  <PlatformText style={style}>{stripHtml(match)}</PlatformText>
);

/** Tried in this order, each on what the earlier ones left; no match reaches across a line break. */
const RULES: [pattern: RegExp, draw: (match: string) => ReactNode][] = [
  [/<b>.*?<\/b>/g, inStyle(FONT_STYLES.BOLD)],
  [/<i>.*?<\/i>/g, inStyle(FONT_STYLES.ITALIC)],
  [/<br>/g, () => '\n'],
  [/<code>.*?<\/code>/g, inStyle(code)],
  [/<.*>.*<\/.*>/g, stripHtml],
  [/&(?:amp|lt|gt|quot|#39);/g, unescapeText],
];

const renderFrom = (rule: number, text: string): ReactNode[] => {
  const [pattern, draw] = RULES[rule] ?? [];
  if (!pattern || !draw || !text) return [text];
  const matches = text.match(pattern) ?? [];
  return text
    .split(pattern)
    .flatMap((between, i) => [
      ...renderFrom(rule + 1, between),
      ...(matches[i] === undefined ? [] : [draw(matches[i])]),
    ]);
};

/** Draws the few tags and entities that the app's translated texts hold. */
export const HtmlRender = memo(function HtmlRender({ children, ...rest }: ComponentProps<typeof Text>) {
  return (
    <Text {...rest}>
      {Children.toArray(children).map(child =>
        typeof child === 'string'
          ? renderFrom(0, child).map((part, place) => <Fragment key={place}>{part}</Fragment>)
          : child,
      )}
    </Text>
  );
});
HtmlRender.displayName = 'HtmlRender';
