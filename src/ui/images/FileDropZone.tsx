import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import photos from '../../../common/assets/images/empty/photos.png';
import { catchUnknownError } from '../../core/errors';
import type { EditorProps } from '../../core/sharedValues';
import { useTranslation } from '../../i18n';
import { Image } from '../kit/Image';
import { Text } from '../kit/Text';
import { View } from '../kit/View';
import { useTheme } from '../theme/ThemeProvider';
import { type ImageSelection, openImageEditor } from './openImageEditor';
import { EDITOR_CHAT_MESSAGE_PROPS } from './presets';
import { usePictureDrops } from './usePictureDrops';

interface Props {
  /** Gets the picture as the user has edited it, a JPEG as data URL. */
  onImage: (image: string) => void;
  editorProps?: EditorProps;
  /** While nothing may be sent, or another screen is in front. */
  disabled?: boolean;
  children?: ReactNode;
}

/** Fills its parent. A picture dropped on it or pasted goes through the editor first; on phones it only holds its content. */
export function FileDropZone({
  onImage,
  editorProps = EDITOR_CHAT_MESSAGE_PROPS,
  disabled,
  children,
}: Props) {
  const { t } = useTranslation();
  const theme = useTheme();
  const edit = async (selection: ImageSelection) => {
    const { image } = await openImageEditor(selection, editorProps);
    if (image) onImage(image);
  };
  const { ref, isOver } = usePictureDrops(
    selection => void edit(selection).catch(catchUnknownError('FileDropZone')),
    !disabled,
  );
  return (
    <View flex ref={ref}>
      {children}
      {isOver && (
        <View level="1" center style={[layout.veil, { borderColor: theme.colorPrimary500 }]}>
          <Image source={photos} size={120} resizeMode="contain" />
          <Text category="h6" textAlign="center">
            {t('client:fileDropZone.dropHere')}
          </Text>
          <Text category="p2" appearance="hint" textAlign="center">
            {t('client:fileDropZone.chanceToReview')}
          </Text>
        </View>
      )}
    </View>
  );
}

const layout = StyleSheet.create({
  veil: {
    position: 'absolute',
    inset: 8,
    gap: 8,
    padding: 24,
    borderWidth: 2,
    borderStyle: 'dashed',
    borderRadius: 16,
    opacity: 0.96,
    pointerEvents: 'none',
  },
});
