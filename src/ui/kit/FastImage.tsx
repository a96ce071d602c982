import { memo } from 'react';
import type { ImageURISource } from 'react-native';
import { getReachableUrl } from '../../core/cloud';
import { Image, type KitImageProps } from './Image';

interface FastImageProps extends Omit<KitImageProps, 'source'> {
  source: ImageURISource;
}

/** A picture from the network that is fetched once: its address changes when the picture does. */
export const FastImage = memo(function FastImage({ source, ...rest }: FastImageProps) {
  const uri = source.uri && getReachableUrl(source.uri);
  return <Image {...rest} source={{ cache: 'force-cache', ...source, uri }} />;
});
FastImage.displayName = 'FastImage';
