import { memo, useEffect, useRef, useState } from 'react';
import { StyleSheet, type TextInputKeyPressEvent, View } from 'react-native';
import { useTranslation } from '../../../i18n';
import { Icon } from '../../kit/Icon';
import { canHover } from '../../kit/pointer';
import { Spinner } from '../../kit/Spinner';
import { useLatest } from '../fieldHooks';
import { Input, type InputProps } from './Input';
import { InputAction } from './InputAction';

export interface SearchProps extends InputProps {
  /** How long the typing must rest before it is reported. */
  timeout?: number;
  loading?: boolean;
  /** What is searched: those who listen tell the searches of a page apart by it. */
  of?: string;
}

const GOING_ON = ['Enter', 'ArrowDown'];

export const Search = memo(function Search({
  value = '',
  onChangeText,
  timeout = 300,
  loading,
  of: searched,
  accessoryRight,
  onKeyPress,
  ...rest
}: SearchProps) {
  const { t } = useTranslation();
  const [text, setText] = useState(value);
  const pending = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(pending.current), []);

  // What comes back from a report is older than what has been typed since.
  const known = useRef(value);
  useEffect(() => {
    if (value === known.current) return;
    known.current = value;
    clearTimeout(pending.current);
    setText(value);
  }, [value]);

  const listener = useLatest(onChangeText);
  const report = (next: string) => {
    known.current = next;
    listener.current?.(next);
  };
  const type = (next: string) => {
    setText(next);
    clearTimeout(pending.current);
    pending.current = setTimeout(() => report(next), timeout);
  };
  /** Who goes on to what was found means all that is typed. */
  const goOn = (event: TextInputKeyPressEvent) => {
    if (GOING_ON.includes(event.nativeEvent.key) && text !== known.current) {
      clearTimeout(pending.current);
      report(text);
    }
    onKeyPress?.(event);
  };
  const clear = () => {
    setText('');
    clearTimeout(pending.current);
    report('');
  };

  const drawAccessory = () => {
    if (text && !loading) {
      return <InputAction icon="close-circle" size={16} label={t('shared:common.clear')} onPress={clear} />;
    }
    return (
      <View style={layout.sign}>
        {loading ? <Spinner size="tiny" /> : <Icon name="search-outline" size={20} />}
      </View>
    );
  };

  return (
    <Input
      placeholder={t('shared:common.search')}
      returnKeyType="search"
      autoCorrect={false}
      {...rest}
      accessibilityLabel={searched ? `${searched}: ${t('shared:common.search')}` : rest.accessibilityLabel}
      // On a phone the keyboard would cover what was found.
      blurOnSubmit={rest.blurOnSubmit ?? !canHover()}
      value={text}
      onChangeText={type}
      onKeyPress={goOn}
      accessoryRight={accessoryRight || drawAccessory}
    />
  );
});
Search.displayName = 'Search';

const layout = StyleSheet.create({
  sign: { width: 42, alignItems: 'center', pointerEvents: 'none' },
});
