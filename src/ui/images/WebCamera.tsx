import { useEffect, useRef, useState } from 'react';
import { StyleSheet } from 'react-native';
import { logger } from '../../core/logger';
import { Toast } from '../../core/toast';
import { useTranslation } from '../../i18n';
import type { PickedPicture } from '../../platform/contracts';
import { Button } from '../kit/Button';
import { Spinner } from '../kit/Spinner';
import { View } from '../kit/View';

const takeFrame = async (video: HTMLVideoElement): Promise<PickedPicture> => {
  const { videoWidth: width, videoHeight: height } = video;
  const canvas = new OffscreenCanvas(width, height);
  canvas.getContext('2d')?.drawImage(video, 0, 0);
  return { uri: URL.createObjectURL(await canvas.convertToBlob()), width, height };
};

interface Props {
  onPicture: (picture: PickedPicture) => void;
  onClose: () => void;
}

/** The camera of a computer, which browsers show only inside the page. */
export function WebCamera({ onPicture, onClose }: Props) {
  const { t } = useTranslation();
  const video = useRef<HTMLVideoElement>(null);
  const [isReady, setIsReady] = useState(false);

  useEffect(() => {
    let stream: MediaStream | undefined;
    let isOpen = true;
    const stop = () => {
      for (const track of stream?.getTracks() ?? []) track.stop();
    };
    const start = async () => {
      stream = await navigator.mediaDevices.getUserMedia({ video: true });
      if (!isOpen || !video.current) return stop();
      video.current.srcObject = stream;
      await video.current.play();
      setIsReady(true);
    };
    start().catch(error => {
      if (!isOpen) return;
      logger.info('camera', error);
      Toast.error(t('client:imageSelector.noCamera'));
      onClose();
    });
    return () => {
      isOpen = false;
      stop();
    };
    // oxlint-disable-next-line react/exhaustive-deps -- the camera starts once
  }, []);

  const take = () => {
    if (video.current) void takeFrame(video.current).then(onPicture);
  };
  return (
    <View flex style={layout.frame}>
      <View flex center style={layout.screen}>
        {!isReady && <Spinner />}
        <video ref={video} muted playsInline style={{ ...FILL, opacity: isReady ? 1 : 0 }} />
      </View>
      <Button icon="camera" disabled={!isReady} onPress={take}>
        {t('client:imageSelector.takePicture')}
      </Button>
      <Button appearance="ghost" status="basic" onPress={onClose}>
        {t('shared:common.cancel')}
      </Button>
    </View>
  );
}

const FILL = { position: 'absolute', width: '100%', height: '100%', objectFit: 'contain' } as const;

const layout = StyleSheet.create({
  frame: { gap: 12, padding: 16, paddingTop: 0 },
  screen: { borderRadius: 12, overflow: 'hidden', backgroundColor: '#000' },
});
