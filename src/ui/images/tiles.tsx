import { StyleSheet } from 'react-native';
import { useTranslation } from '../../i18n';
import { Icon } from '../kit/Icon';
import { Image } from '../kit/Image';
import { TouchableOpacity } from '../kit/Touchable';
import { useTheme } from '../theme/ThemeProvider';

interface TileProps {
  /** Of the cell; the tile keeps a margin in it. */
  size: number;
  onPress: () => void;
}

const MARGIN = 10;
const getSquare = (size: number) => ({ width: size - 2 * MARGIN, height: size - 2 * MARGIN });

export function OpenCameraButton({ size, onPress }: TileProps) {
  const { t } = useTranslation();
  const theme = useTheme();
  return (
    <TouchableOpacity
      accessibilityLabel={t('client:imageSelector.takePicture')}
      onPress={onPress}
      style={[layout.tile, getSquare(size), { backgroundColor: theme.backgroundBasicColor4 }]}
    >
      <Icon name="camera" size={30} />
    </TouchableOpacity>
  );
}

export function SelectableImage({ uri, size, onPress }: TileProps & { uri: string }) {
  const { t } = useTranslation();
  return (
    <TouchableOpacity
      accessibilityLabel={t('client:imageSelector.photo')}
      onPress={onPress}
      style={[layout.tile, getSquare(size)]}
    >
      <Image source={{ uri }} resizeMode="cover" style={getSquare(size)} />
    </TouchableOpacity>
  );
}

const layout = StyleSheet.create({
  tile: {
    margin: MARGIN,
    borderRadius: 10,
    overflow: 'hidden',
    alignItems: 'center',
    justifyContent: 'center',
  },
});
