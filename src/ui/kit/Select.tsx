import { memo, type ReactNode, type Ref, useEffect, useRef, useState } from 'react';
import {
  type View as PlatformView,
  Pressable,
  type StyleProp,
  StyleSheet,
  type ViewProps,
  type ViewStyle,
} from 'react-native';
import { useTheme } from '../theme/ThemeProvider';
import { getFieldFrame } from './fieldFrame';
import { Icon } from './Icon';
import { enterTyped, type KeyPress, noteLetter, openOnKeys, takeOnTab } from './keys';
import { Entries, type IndexPath } from './Menu';
import { Popover } from './Popover';
import { Text, type TextStatus } from './Text';
import { View } from './View';

type Words = string | number | (() => ReactNode);

interface SelectProps extends Omit<ViewProps, 'children' | 'style'> {
  /** What the closed field shows, usually the title of the selected entry. */
  value?: Words;
  placeholder?: Words;
  label?: Words;
  caption?: Words;
  size?: 'small' | 'medium' | 'large';
  status?: TextStatus;
  selectedIndex?: IndexPath | IndexPath[];
  onSelect?: (index: IndexPath) => void;
  /** The list stays open for further picks. */
  multiSelect?: boolean;
  disabled?: boolean;
  /** `SelectItem` elements. */
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
  ref?: Ref<PlatformView>;
}

const HEIGHTS = { small: 36, medium: 44, large: 50 };
const OPENS_LIST: object = { 'aria-haspopup': 'listbox' };

const draw = (words: Words | undefined, drawText: (text: string | number) => ReactNode) =>
  typeof words === 'function' ? words() : words === undefined || words === '' ? null : drawText(words);

export const Select = memo(function Select({
  value,
  placeholder,
  label,
  caption,
  size = 'medium',
  status = 'basic',
  selectedIndex,
  onSelect,
  multiSelect = false,
  disabled,
  children,
  style,
  ...rest
}: SelectProps) {
  const theme = useTheme();
  const [isOpen, setOpen] = useState(false);
  const [isTyped, setTyped] = useState(false);
  const list = useRef<PlatformView>(null);
  useEffect(() => {
    // After the selected entry has taken the focus.
    const wait = isOpen && isTyped && setTimeout(() => enterTyped(list.current), 0);
    return () => clearTimeout(wait || undefined);
  }, [isOpen, isTyped]);
  const open = (byLetter = false) => {
    setTyped(byLetter);
    setOpen(true);
  };
  const openOnLetters: object = {
    onKeyDownCapture: (event: KeyPress) => !disabled && noteLetter(event) && open(true),
  };
  const selected = [selectedIndex ?? []].flat();
  const name = typeof label === 'string' ? label : undefined;
  const isEmpty = value === undefined || value === '';

  const drawField = () => (
    <Pressable
      accessibilityLabel={name}
      {...rest}
      {...OPENS_LIST}
      {...openOnKeys}
      {...openOnLetters}
      role="combobox"
      aria-expanded={isOpen}
      disabled={disabled}
      onPress={() => open()}
      style={({ hovered }: { pressed: boolean; hovered?: boolean }) => [
        getFieldFrame(theme, { status, isActive: isOpen, isHovered: hovered, disabled }),
        layout.field,
        { minHeight: HEIGHTS[size] },
      ]}
    >
      <View flex>
        {draw(isEmpty ? placeholder : value, text => (
          <Text
            numberOfLines={1}
            color={disabled ? theme.textDisabledColor : isEmpty ? theme.textHintColor : theme.textBasicColor}
          >
            {text}
          </Text>
        ))}
      </View>
      <Icon
        name={isOpen ? 'chevron-up' : 'chevron-down'}
        fill={disabled ? theme.textDisabledColor : theme.textHintColor}
      />
    </Pressable>
  );

  return (
    <View style={style}>
      {draw(label, text => (
        <Text category="label" mb={5}>
          {text}
        </Text>
      ))}
      <Popover
        fillsAnchor
        placement="bottom start"
        accessibilityLabel={name}
        anchor={drawField}
        visible={isOpen}
        onBackdropPress={() => setOpen(false)}
      >
        <Entries
          ref={list}
          role="option"
          {...(!multiSelect && takeOnTab)}
          isSelected={row => selected.some(index => index.row === row)}
          onPick={index => {
            if (!multiSelect) setOpen(false);
            onSelect?.(index);
          }}
        >
          {children}
        </Entries>
      </Popover>
      {draw(caption, text => (
        <Text category={status === 'basic' ? 'c1' : 'c2'} status={status} appearance="hint" mt={2}>
          {text}
        </Text>
      ))}
    </View>
  );
});
Select.displayName = 'Select';

export { MenuItem as SelectItem } from './Menu';

const layout = StyleSheet.create({
  field: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingLeft: 13,
    paddingRight: 9,
  },
});
