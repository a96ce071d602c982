/*
 * Finds the link of a message's picture and keeps it steady while the message changes. The media
 * field is turned into an address directly; without it, the path in image is sent to
 * askForDownloadLink and the answer is kept in state. Either link then passes through
 * useSteadyLink, which holds back a replacement for an embedded picture until it has been fetched.
 */
import { useEffect, useState } from 'react';
import { Image } from 'react-native';
import { getReachableUrl } from '../../../core/cloud';
import { askForDownloadLink } from '../../../core/cloud/downloadLink';
import { useAsyncEffect } from '../../../core/hooks';
import type { LocalMessage } from '../../../data/app/records';
import { checkBase64Image, getMessageMediaPath } from './media';

/** The picture that was sent stays until the server's copy of it has loaded. */
const useSteadyLink = (link?: string) => {
  const [shown, setShown] = useState(link);
  const isReplaced = checkBase64Image(shown) && !!link && link !== shown;
  useEffect(() => {
    if (!isReplaced) return undefined;
    let isAwaited = true;
    const take = () => {
      if (isAwaited) setShown(link);
    };
    // A failed fetch switches to the new link too, so the component that draws it can report the
    // failure.
    Image.prefetch(link).then(take, take);
    return () => {
      isAwaited = false;
    };
  }, [isReplaced, link]);
  // Set during render, so React renders again at once; then shown equals link and it stops.
  if (!isReplaced && link !== shown) setShown(link);
  return isReplaced ? shown : link;
};

type Pictured = Pick<LocalMessage, 'key' | 'campaignId' | 'media' | 'image'>;

/** Where a message's picture is. Older messages name a path, whose link must be asked for. */
export const usePictureLink = ({ key, campaignId, media, image }: Pictured) => {
  const path = media ? undefined : image;
  const [asked, setAsked] = useState<{ path?: string; link?: string; isMissing?: boolean }>({});
  useAsyncEffect(
    async isShown => {
      if (!path) return;
      const answer = await askForDownloadLink(path).then(
        link => ({ path, link: getReachableUrl(link) }),
        () => ({ path, isMissing: true }),
      );
      if (isShown.current) setAsked(answer);
    },
    [path],
  );
  // An answer is used for the path it was asked for, so one for an earlier path is passed over.
  const legacy = asked.path === path ? asked : {};
  const link = useSteadyLink(getMessageMediaPath(campaignId, key, media) ?? legacy.link);
  return { link, isMissing: !!legacy.isMissing };
};
