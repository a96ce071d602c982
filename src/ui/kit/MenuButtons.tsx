import { isValidElement, type ReactNode, useState } from 'react';
import { type ImageSourcePropType, StyleSheet, useWindowDimensions, type ViewStyle } from 'react-native';
import { useTranslation } from '../../i18n';
import { useTheme } from '../theme/ThemeProvider';
import { AnimatedView } from './animation/AnimatedView';
import { Icon } from './Icon';
import { Image } from './Image';
import { checkIsByKeys } from './keys';
import { canHover } from './pointer';
import { Spinner } from './Spinner';
import { IN_FRAME, Text } from './Text';
import { TouchableOpacity } from './Touchable';
import { type KitViewProps, View } from './View';

export interface MenuButton {
  /** Tells the buttons of a row apart. */
  title: string;
  /** What the button is called by ear, where another one of the page has the same title. */
  name?: string;
  /** One word, under the button where no pointer can ask for its title. */
  caption?: string;
  imageSource?: ImageSourcePropType;
  icon?: string;
  pack?: string;
  onPress: () => void;
  loading?: boolean;
  disabled?: boolean;
  /** At the lower right corner. */
  badge?: ReactNode;
}

interface MenuButtonsProps extends Omit<KitViewProps, 'children'> {
  buttons: readonly MenuButton[];
  /** Stands above the buttons while neither the pointer nor the keys are on one; else that one's title does. */
  defaultTitle?: ReactNode;
  /** Each title under its button, in place of the line above. */
  showTitleIndividually?: boolean;
  justify?: ViewStyle['justifyContent'];
}

/** Draws the eye to what the pointer has reached. */
const SHAKE = {
  0: { scale: 1, translateX: 0 },
  0.2: { scale: 0.9, translateX: 0 },
  0.4: { scale: 1.15, translateX: -2 },
  0.6: { translateX: 2 },
  0.8: { scale: 1.15, translateX: -2 },
  1: { scale: 1, translateX: 0 },
};
const STILL = { 0: {} };

/** Of a button with its caption: three stand as far from one another as four do. */
const PLACE = 64;

/** In the drawers of a smaller window they would stick out, also of one that is closed. */
const ONE_LINE = 260;

interface RoundButtonProps {
  button: MenuButton;
  isHovered: boolean;
  /** Below the face, and pressed with it. */
  children?: ReactNode;
}

function RoundButton({ button, isHovered, children }: RoundButtonProps) {
  const { title, name = title, imageSource, icon, pack, onPress, loading, disabled, badge } = button;
  const theme = useTheme();
  const isOn = isHovered && !disabled;
  const ink = isOn ? theme.colorBasic100 : disabled ? theme.textDisabledColor : theme.textHintColor;
  const ground = isOn ? theme.colorPrimary500 : theme[`backgroundBasicColor${disabled ? 3 : 1}`];
  return (
    <TouchableOpacity
      accessibilityLabel={name}
      aria-busy={loading}
      disabled={disabled || loading}
      onPress={onPress}
      style={layout.button}
    >
      <View center style={[layout.face, { backgroundColor: ground }]}>
        {loading ? (
          <Spinner size="tiny" />
        ) : (
          <AnimatedView animation={isOn ? SHAKE : STILL} duration={600}>
            {!!imageSource && <Image source={imageSource} size={22} tintColor={ink} />}
            {!!icon && <Icon name={icon} pack={pack} size={20} fill={ink} />}
          </AnimatedView>
        )}
        {!!badge && (
          <View pointerEvents="none" style={layout.badge}>
            {badge}
          </View>
        )}
      </View>
      {children}
    </TouchableOpacity>
  );
}

/** A row of round buttons that share one line for their titles. */
export function MenuButtons({
  buttons,
  defaultTitle,
  showTitleIndividually,
  justify = 'flex-start',
  ...rest
}: MenuButtonsProps) {
  const { t } = useTranslation();
  const theme = useTheme();
  const [hovered, setHovered] = useState<string>();
  const [focused, setFocused] = useState<string>();
  // After a press another row may stand here, with the pointer still over it.
  const named = [hovered, focused].find(asked => buttons.some(({ title }) => title === asked));
  const drawTitle = (place?: ViewStyle) => (
    <Text category="label" appearance="hint" numberOfLines={1} style={[layout.line, place]}>
      {named ?? defaultTitle ?? t('client:welcome.zundSecondEdition')}
    </Text>
  );
  const hasCaptions = !showTitleIndividually && !canHover();
  const needsLines = useWindowDimensions().width < ONE_LINE;
  return (
    <View {...rest} onPointerLeave={() => setHovered(undefined)}>
      {!showTitleIndividually &&
        // One that is drawn by the caller keeps its room, and is still heard, while another stands over it.
        (isValidElement(defaultTitle) ? (
          <View>
            <View style={!!named && layout.covered}>{defaultTitle}</View>
            {!!named && drawTitle(layout.cover)}
          </View>
        ) : (
          drawTitle()
        ))}
      <View
        row
        justify={hasCaptions ? 'space-between' : justify}
        style={
          !showTitleIndividually && [
            layout.row,
            hasCaptions && [layout.narrow, { maxWidth: buttons.length * PLACE }],
            needsLines && layout.lines,
          ]
        }
      >
        {buttons.map(button => (
          <View
            key={button.title}
            flex={showTitleIndividually}
            onPointerEnter={() => setHovered(button.title)}
            onFocus={event => setFocused(checkIsByKeys(event) ? button.title : undefined)}
            onBlur={() => setFocused(undefined)}
            style={hasCaptions && layout.shrinking}
          >
            <RoundButton button={button} isHovered={button.title === named}>
              {showTitleIndividually && (
                <Text
                  {...IN_FRAME}
                  category="s2"
                  textAlign="center"
                  color={button.disabled && theme.textDisabledColor}
                  aria-hidden
                  style={layout.title}
                >
                  {button.title}
                </Text>
              )}
              {hasCaptions && (
                <Text
                  {...IN_FRAME}
                  category="c1"
                  appearance="hint"
                  aria-hidden
                  numberOfLines={1}
                  style={layout.caption}
                >
                  {button.caption}
                </Text>
              )}
            </RoundButton>
          </View>
        ))}
      </View>
    </View>
  );
}

const layout = StyleSheet.create({
  line: { fontSize: 12, lineHeight: 16, letterSpacing: 0.8 },
  covered: { opacity: 0 },
  cover: { position: 'absolute', left: 0, right: 0, bottom: 3 },
  row: { marginTop: 8, gap: 10, minHeight: 44 },
  // Words of many letters stand beside one another in a drawer.
  narrow: { gap: 4 },
  lines: { flexWrap: 'wrap' },
  button: { gap: 6, alignItems: 'center', borderRadius: 22 },
  // Else long captions would run into each other.
  shrinking: { flexShrink: 1, minWidth: 44 },
  face: { width: 44, height: 44, borderRadius: 22 },
  title: { fontSize: 12, lineHeight: 16, letterSpacing: 0.3 },
  caption: { fontSize: 12, lineHeight: 14 },
  badge: { position: 'absolute', right: -4, bottom: -4 },
});
