import { StyleSheet } from 'react-native';
import { useTheme } from '../theme/ThemeProvider';
import { Button } from './Button';
import { Icon } from './Icon';

interface Props {
  side: 'left' | 'right';
  onPress: () => void;
}

/** Pages through what lies beside one another, for those who have only a mouse. */
export function ArrowButton({ side, onPress }: Props) {
  const { colorBasic100 } = useTheme();
  return (
    <Button
      status="primary"
      size="tiny"
      // The arrow keys scroll the list; a second way for the pointer alone.
      tabIndex={-1}
      aria-hidden
      accessoryLeft={<Icon name={`chevron-${side}-outline`} size={20} fill={colorBasic100} />}
      onPress={onPress}
      style={[layout.arrow, { [side]: 10, borderColor: colorBasic100 }]}
    />
  );
}

const layout = StyleSheet.create({
  arrow: { position: 'absolute', top: '50%', zIndex: 1, margin: 2, borderWidth: 1, borderRadius: 50 },
});
