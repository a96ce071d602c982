/*
 * Listens for files on its own frame and lights up while some are held over it. The platform layer
 * does the listening and calls back with the hover state and the files.
 */
import { memo, type ReactNode, useEffect, useRef, useState } from 'react';
import { View as PlatformView, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import type { DroppedFile } from '../../platform/contracts';
import { pictureDrops } from '../../platform/pictureDrops';
import { useLatest } from '../form/fieldHooks';
import { useTheme } from '../theme/ThemeProvider';

interface Props {
  /** Gets every file that is dropped or pasted, of whatever kind. */
  onFiles: (files: DroppedFile[]) => void;
  disabled?: boolean;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** Takes files from the desktop; for a picture that is edited first there is `FileDropZone`. */
export const Dropzone = memo(function Dropzone({ onFiles, disabled, style, children }: Props) {
  const theme = useTheme();
  const frame = useRef<PlatformView>(null);
  const [isOver, setOver] = useState(false);
  // Lets a new `onFiles` be used without listening anew, which an inline function would otherwise
  // cause at each render.
  const latest = useLatest(onFiles);
  useEffect(() => {
    // Turning `disabled` on runs the cleanup that `listen` gave and then starts no new listener.
    if (disabled || !frame.current) return undefined;
    return pictureDrops.listen(frame.current, {
      onOver: setOver,
      onFiles: files => latest.current(files),
    });
  }, [disabled, latest]);
  // `isOver` may still be true when the zone is disabled during a drag, so the flag is checked
  // here too.
  const isAwaited = isOver && !disabled;
  return (
    <PlatformView
      ref={frame}
      style={[
        layout.zone,
        { borderColor: isAwaited ? theme.colorPrimary500 : theme.colorBasicTransparent500 },
        isAwaited && { backgroundColor: theme.colorPrimaryTransparent100 },
        style,
      ]}
    >
      {children}
    </PlatformView>
  );
});
Dropzone.displayName = 'Dropzone';

const layout = StyleSheet.create({
  zone: { padding: 24, alignItems: 'center', borderWidth: 2, borderStyle: 'dashed', borderRadius: 12 },
});
