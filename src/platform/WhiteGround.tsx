import { useEffect, useRef, useState } from 'react';
import { Image, PixelRatio, View } from 'react-native';
import { captureRef } from 'react-native-view-shot';
import type { OpenPicture } from './contracts';

interface Job {
  picture: OpenPicture;
  resolve: (uri: string) => void;
  reject: (reason: unknown) => void;
}

let start: ((job: Job) => void) | undefined;

/** Gives a JPEG in which nothing is transparent. */
export const putOnWhite = async (picture: OpenPicture): Promise<OpenPicture> => {
  const uri = await new Promise<string>((resolve, reject) => {
    if (start) start({ picture, resolve, reject });
    else reject(new Error('No white ground is mounted'));
  });
  return { ...picture, uri };
};

/**
 * Android makes transparent pixels black when it writes a JPEG, and no module of the system lays a ground below them. So
 * the picture is drawn once, out of sight, on a white view. Mounted once, as long as the app shows.
 */
export function WhiteGround() {
  const [job, setJob] = useState<Job>();
  const view = useRef<View>(null);
  useEffect(() => {
    start = setJob;
    return () => {
      start = undefined;
    };
  }, []);

  if (!job) return null;
  const { uri, width, height } = job.picture;
  const end = (settle: () => void) => {
    settle();
    setJob(undefined);
  };
  const take = () =>
    captureRef(view, { format: 'jpg', quality: 0.95, width, height }).then(
      taken => end(() => job.resolve(taken)),
      error => end(() => job.reject(error)),
    );
  // Sizes of views are not in pixels.
  const size = { width: width / PixelRatio.get(), height: height / PixelRatio.get() };
  return (
    <View
      ref={view}
      collapsable={false}
      style={[size, { position: 'absolute', left: -2 * size.width, backgroundColor: '#fff' }]}
    >
      <Image
        source={{ uri }}
        fadeDuration={0}
        style={size}
        onLoad={() => void take()}
        onError={({ nativeEvent }) => end(() => job.reject(new Error(String(nativeEvent.error))))}
      />
    </View>
  );
}
