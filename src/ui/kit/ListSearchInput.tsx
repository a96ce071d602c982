import { type ComponentProps, memo } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { FormSearch } from '../form/inputs/FormInput';
import { useIsLargeScreen } from './largeScreen';
import { View } from './View';

interface ListSearchInputProps extends Omit<ComponentProps<typeof FormSearch>, 'onChangeText'> {
  /** Half a second after the last key; wins over `onChangeText`. */
  onChange?: (text: unknown) => void;
  onChangeText?: (text: unknown) => void;
  style?: StyleProp<ViewStyle>;
}

export const ListSearchInput = memo(function ListSearchInput({
  onChange,
  onChangeText,
  autoFocus = false,
  style,
  ...rest
}: ListSearchInputProps) {
  const isLarge = useIsLargeScreen();
  return (
    <View pb={15} ph={15} style={style}>
      <FormSearch
        placeholder="Search here..."
        trim={false}
        timeout={500}
        autoFocus={autoFocus && !isLarge}
        onChangeText={onChange ?? onChangeText}
        {...rest}
      />
    </View>
  );
});
ListSearchInput.displayName = 'ListSearchInput';
