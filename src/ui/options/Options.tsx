/*
 * Draws the entries of a menu, with a rule between them and an optional header above. Options
 * leads the focus to the first entry once there is one, and each row runs its option's action and
 * then asks the menu to close. The warning is a component of its own: the caller places it and
 * ties it to the menu by giving both the same id.
 */
import { Fragment, type ReactNode, useEffect, useRef } from 'react';
import { type View as PlatformView, StyleSheet } from 'react-native';
import { Icon } from '../kit/Icon';
import { focusFirstEntry, moveFocusWithArrows } from '../kit/keys';
import { ListItem } from '../kit/ListItem';
import { HR } from '../kit/rules';
import { getStatusTextColor } from '../kit/statusColors';
import { Text, type TextStatus } from '../kit/Text';
import { View } from '../kit/View';
import { useTheme } from '../theme/ThemeProvider';

export interface Option {
  /**
   * Also the React key of the entry, so titles must differ within one menu.
   */
  title: string;
  description?: string;
  icon?: string;
  /** "danger" for what loses something. */
  status?: TextStatus;
  right?: ReactNode;
  disabled?: boolean;
  /** Without it the entry is disabled. The menu closes without waiting for what it starts. */
  onPress?: () => void;
}

interface RowProps extends Option {
  onDismiss?: () => void;
  isLarge?: boolean;
}

function OptionRow({
  title,
  description,
  icon,
  status,
  right,
  disabled,
  onPress,
  onDismiss,
  isLarge,
}: RowProps) {
  const theme = useTheme();
  const isOff = disabled || !onPress;
  // Being off wins over the status: a disabled "danger" entry gets the disabled color. Without a
  // status the title takes the color of "basic", while the description of an active entry takes
  // the hint color.
  const color = isOff ? theme.textDisabledColor : getStatusTextColor(theme, status ?? 'basic');
  return (
    <ListItem
      role="menuitem"
      disabled={isOff}
      onPress={() => {
        // The action runs first, before the menu is asked to close. If it throws, onDismiss is not
        // reached.
        onPress?.();
        onDismiss?.();
      }}
      left={!!icon && <Icon name={icon} size={isLarge ? 20 : 18} fill={color} style={layout.icon} />}
      title={
        <Text category={isLarge ? 'p1' : 'c2'} color={color} style={!isLarge && layout.title}>
          {title}
        </Text>
      }
      description={
        !!description && (
          <Text category="c1" color={isOff || status ? color : theme.textHintColor}>
            {description}
          </Text>
        )
      }
      right={right}
      hoverColor={theme.backgroundBasicColor2}
      touchContainerStyle={layout.touchArea}
    />
  );
}

/** Below the entries, which its `id` ties to it: who goes through them by keys would never come to it. */
export const OptionsWarning = ({ id, children }: { id: string; children: string }) => (
  <Text id={id} category="c1" appearance="hint" textAlign="center" style={layout.warning}>
    {children}
  </Text>
);

interface OptionsProps {
  options: readonly Option[];
  onDismiss?: () => void;
  HeaderComponent?: ReactNode;
  /** The id of what describes the menu. */
  describedBy?: string;
  isLarge?: boolean;
}

export function Options({ options, onDismiss, HeaderComponent, describedBy, isLarge }: OptionsProps) {
  const theme = useTheme();
  // The ref sits on the element around the entries, so the search for the first one starts below
  // whatever the header holds.
  const menu = useRef<PlatformView>(null);
  // The effect hangs on whether there are entries, not on the list itself. Going from 0 to 3
  // entries leads the focus to the first; going from 3 to 4 leaves it where the user has moved it.
  const hasOptions = options.length > 0;
  useEffect(() => {
    // They may come after their menu.
    if (hasOptions) focusFirstEntry(menu.current);
  }, [hasOptions]);
  return (
    <>
      {!!HeaderComponent && (
        <>
          <View row align="center" style={layout.header}>
            {HeaderComponent}
          </View>
          <HR marginHorizontal={0} marginVertical={0} color={theme.colorBasicTransparent300} />
        </>
      )}
      <View
        ref={menu}
        role="menu"
        aria-describedby={describedBy}
        {...moveFocusWithArrows}
        style={layout.entries}
      >
        {options.map((option, place) => (
          <Fragment key={option.title}>
            {place > 0 && <HR marginVertical={0} color={theme.colorBasicTransparent200} />}
            <OptionRow {...option} onDismiss={onDismiss} isLarge={isLarge} />
          </Fragment>
        ))}
      </View>
    </>
  );
}

const layout = StyleSheet.create({
  header: { paddingHorizontal: 15, paddingVertical: 12, gap: 10 },
  entries: { paddingVertical: 4 },
  touchArea: { minHeight: 48, justifyContent: 'center', borderRadius: 8 },
  icon: { marginRight: 10 },
  title: { fontSize: 13, lineHeight: 18 },
  warning: { paddingHorizontal: 15, paddingTop: 4, paddingBottom: 10 },
});
