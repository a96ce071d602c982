import { useFocusEffect } from '@react-navigation/native';
import { memo, useCallback, useState } from 'react';
import { StyleSheet } from 'react-native';
import { unknownError } from '../../../core/errors';
import { IMAGE_VIEWER_PROPS, useSyncData } from '../../../core/syncData';
import { useTranslation } from '../../../i18n';
import { shareSheet } from '../../../platform/shareSheet';
import { View } from '../../../ui/kit';
import { RawModal } from '../../../ui/modal';
import { ImageViewerHeader } from './ImageViewerHeader';
import { ZoomablePicture } from './ZoomablePicture';

const SHARED_FILE = 'Zund - Share Image.jpg';

/** One picture of the chat over the whole screen. Who sets its key opens it, and clearing the key closes it. */
export const ImageViewer = memo(function ImageViewer() {
  const { t } = useTranslation();
  const [opened, , close] = useSyncData(IMAGE_VIEWER_PROPS);
  // A notification may lead out of the chat, and the picture would open again over the next one.
  useFocusEffect(useCallback(() => close, [close]));
  const isOpen = !!opened && Object.keys(opened).length > 0;
  // The picture stays for its way out.
  const [shown, setShown] = useState(opened);
  if (isOpen && shown !== opened) setShown(opened);
  const [loading, setLoading] = useState(false);

  const uri = shown?.source.uri ?? '';
  const share = async () => {
    setLoading(true);
    try {
      await shareSheet.sharePicture(uri, SHARED_FILE);
    } catch (error) {
      unknownError(error, 'ImageViewer onShare');
    }
    setLoading(false);
  };
  return (
    <RawModal
      visible={isOpen}
      onDismiss={close}
      accessibilityLabel={t('shared:common.picture')}
      style={layout.fill}
    >
      <View flex level="2">
        {shown && (
          <ImageViewerHeader
            info={shown.imageInfo}
            loading={loading}
            onShare={() => void share()}
            onDismiss={close}
          />
        )}
        <ZoomablePicture
          key={uri}
          uri={uri}
          accessibilityLabel={t('shared:common.picture')}
          onClose={close}
        />
      </View>
    </RawModal>
  );
});
ImageViewer.displayName = 'ImageViewer';

const layout = StyleSheet.create({ fill: { margin: 0, justifyContent: 'flex-start' } });
