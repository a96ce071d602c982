import { type ComponentType, memo, useState } from 'react';
import type { ImageErrorEvent, ImageSourcePropType } from 'react-native';
import { getReachableUrl } from '../../../core/cloud';
import { catchInternalError } from '../../../core/errors';
import { useAsyncEffect } from '../../../core/hooks';
import { useRetry } from '../../../core/useRetry';
import { connection } from '../../../platform/connection';
import { Image, type KitImageProps } from '../../kit/Image';
import { NOT_FOUND, storageLinks } from './storageLinks';

/** The device shows what it holds of the picture, however old. */
export const createSourceWithUri = (link: string) =>
  ({ uri: getReachableUrl(link), cache: 'force-cache' }) as const;

interface Answer {
  path?: string;
  hash?: string;
  link?: string;
  hasFailed?: boolean;
}

/** Also for a while without a network: a failure then says nothing about the link. */
const useStorageLink = (path?: string, hash?: string) => {
  const [answer, setAnswer] = useState<Answer>({});
  const [attempt, setAttempt] = useState(0);
  // The version before shows until the link of the new one is there.
  const shown = answer.path === path ? answer.link : undefined;
  const hasFailed = !!answer.hasFailed && answer.path === path && answer.hash === hash;
  const held = path && storageLinks.getInMemoryDownloadUrl(path, hash);

  useAsyncEffect(
    async isShown => {
      if (!path || held || hasFailed) return;
      const next = await storageLinks.getDownloadUrl(path, hash).then(
        link => ({ path, hash, link }),
        () => ({ path, hash, hasFailed: true }),
      );
      if (isShown.current) setAnswer(next);
    },
    [path, hash, hasFailed, attempt],
  );

  const link = held === NOT_FOUND ? undefined : held || shown;
  const isMissed = answer.path === path && (hasFailed || (!link && !held));
  const tryAgain = () => {
    setAnswer({});
    setAttempt(attempt + 1);
  };
  useRetry(isMissed && answer, tryAgain, Infinity);

  const fail = async () => {
    if (!path) return;
    setAnswer({ path, hash, hasFailed: true });
    if (await connection.isConnected()) await storageLinks.remCachedUrl(path);
  };
  return { link, hasFailed, fail };
};

interface ImageStorageProps extends Omit<KitImageProps, 'source'> {
  /** In the file storage. */
  path?: string;
  /** Names the version of the picture. Without it the link is asked for once a day. */
  hash?: string;
  /** Until a link is known, and for a picture that does not exist. */
  placeholder?: ImageSourcePropType;
  /** After a failure; the placeholder when it is absent. */
  fallback?: ImageSourcePropType;
  component?: ComponentType<KitImageProps>;
}

const StorageImage = memo(function ImageStorage({
  path,
  hash,
  placeholder,
  fallback = placeholder,
  component: Component = Image,
  onError,
  ...rest
}: ImageStorageProps) {
  const { link, hasFailed, fail } = useStorageLink(path, hash);
  const source = hasFailed ? fallback : link ? createSourceWithUri(link) : placeholder;
  const handleError = (event: ImageErrorEvent) => {
    onError?.(event);
    fail().catch(catchInternalError('ImageStorage'));
  };
  return <Component {...rest} source={source} onError={link && !hasFailed ? handleError : onError} />;
});

/** A picture of the file storage, by its path there. */
export const ImageStorage = Object.assign(StorageImage, {
  displayName: 'ImageStorage',
  getInMemoryDownloadUrl: storageLinks.getInMemoryDownloadUrl,
  getDownloadUrl: storageLinks.getDownloadUrl,
});

export { ImageBackground } from 'react-native';
