/*
 * Draws a square mat of fixed size in a message and fills it with the picture once usePictureLink
 * gives a link. The load and error callbacks store their result together with the link it belongs
 * to, and StatusView gets its spinner or failure sign from that. A press hands the link and the
 * message over under IMAGE_VIEWER_PROPS, the key that ImageViewer listens to, so the two
 * components share nothing else.
 */
import { memo, useState } from 'react';
import { StyleSheet } from 'react-native';
import { logEvent } from '../../../core/analytics';
import { IMAGE_VIEWER_PROPS, setSyncData } from '../../../core/syncData';
import type { LocalMessage } from '../../../data/app/records';
import { useTranslation } from '../../../i18n';
import { FastImage, TouchableOpacity, useTheme } from '../../../ui/kit';
import { IMAGE_SIZE } from '../bubbleSizes';
import { StatusView } from './StatusView';
import { usePictureLink } from './usePictureLink';

interface Props {
  currentMessage: LocalMessage;
  /** It is the viewer's own. */
  sameUser: boolean;
  onLongPress: () => void;
}

/** A message's picture: it has its place before it loads, and a press shows all of it. */
export const ChatImage = memo(function ChatImage({ currentMessage, sameUser, onLongPress }: Props) {
  const theme = useTheme();
  const { t } = useTranslation();
  const { link, isMissing } = usePictureLink(currentMessage);
  const [settled, setSettled] = useState<{ link?: string; hasFailed?: boolean }>({});
  // A result counts for the link it was stored with. When the link changes from A to B, settled
  // still names A, so the spinner comes back until B has loaded or failed, without an effect that
  // resets the state.
  const isSettled = !!link && settled.link === link;
  const open = () => {
    logEvent('CHAT_IMAGE_TAPPED');
    setSyncData(IMAGE_VIEWER_PROPS, { source: { uri: link }, imageInfo: currentMessage });
  };
  return (
    <TouchableOpacity
      accessibilityLabel={t('shared:common.picture')}
      onPress={open}
      onLongPress={onLongPress}
      style={[layout.square, { backgroundColor: theme.colorBasicTransparent200 }, sameUser && layout.own]}
    >
      {!!link && (
        <FastImage
          source={{ uri: link }}
          resizeMode="cover"
          onLoad={() => setSettled({ link })}
          onError={() => setSettled({ link, hasFailed: true })}
          style={layout.picture}
        />
      )}
      <StatusView
        error={isMissing || (isSettled && !!settled.hasFailed)}
        loading={!isMissing && !isSettled}
      />
    </TouchableOpacity>
  );
});
ChatImage.displayName = 'ChatImage';

const layout = StyleSheet.create({
  // With the body's own padding the mat is as wide on all sides.
  square: { width: IMAGE_SIZE, height: IMAGE_SIZE, borderRadius: 10, marginVertical: 10, overflow: 'hidden' },
  own: { alignSelf: 'flex-end' },
  picture: { width: '100%', height: '100%' },
});
