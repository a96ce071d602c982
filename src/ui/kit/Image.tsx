import { memo } from 'react';
import { type ImageProps, Image as PlatformImage } from 'react-native';

export interface KitImageProps extends ImageProps {
  /** Laid over the picture's opaque pixels. */
  tintColor?: string;
  size?: number;
}

export const Image = memo(function Image({ tintColor, size, style, ...rest }: KitImageProps) {
  return (
    <PlatformImage
      {...rest}
      style={[style, !!tintColor && { tintColor }, !!size && { width: size, height: size }]}
    />
  );
});
Image.displayName = 'Image';
