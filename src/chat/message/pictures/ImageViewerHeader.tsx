/*
 * Lays out the bar above an enlarged picture: the sender's avatar, name and sending time on one
 * side, the share and close buttons on the other. It holds no state of its own. Sender and time
 * come from the message in info, and the buttons just call back to the owner, which also says when
 * a share is running.
 */
import { StyleSheet } from 'react-native';
import type { ImageViewerProps } from '../../../core/sharedValues';
import { useTranslation } from '../../../i18n';
import dayjs from '../../../i18n/dates';
import { AvatarUser } from '../../../ui/avatar';
import { Button, SafeAreaView, Text, View } from '../../../ui/kit';
import { UserOnlyName } from '../../../ui/names';

interface Props {
  info: ImageViewerProps['imageInfo'];
  onDismiss: () => void;
  onShare: () => void;
  /**
   * Goes to the share button alone, so the picture can still be closed while a share runs.
   */
  loading: boolean;
}

/** Who sent the picture and when. */
export function ImageViewerHeader({ info: { player, sTime }, onDismiss, onShare, loading }: Props) {
  const { t } = useTranslation();
  return (
    <SafeAreaView style={layout.bar}>
      <View row align="center" justify="space-between" style={layout.row}>
        <View row align="center" style={layout.sender}>
          <AvatarUser userId={player} />
          <View style={layout.names}>
            <UserOnlyName userId={player} category="s1" numberOfLines={1} />
            <Text category="c1" appearance="hint">
              {dayjs(sTime).calendar()}
            </Text>
          </View>
        </View>
        <View row>
          <Button
            size="small"
            appearance="ghost"
            status="basic"
            icon="share-outline"
            accessibilityLabel={t('client:chat.message.sharePicture')}
            loading={loading}
            onPress={onShare}
          />
          <Button
            size="small"
            appearance="ghost"
            status="basic"
            icon="close-outline"
            accessibilityLabel={t('client:template.header.close')}
            onPress={onDismiss}
          />
        </View>
      </View>
    </SafeAreaView>
  );
}

/**
 * Both sender and names may shrink, so a long name gives way and is cut to its one line instead of
 * pushing the buttons out of the row.
 */
const layout = StyleSheet.create({
  // What lies at the window's lower edge is the picture's matter.
  bar: { paddingBottom: 0 },
  row: { height: 64, paddingHorizontal: 10, gap: 10 },
  sender: { flexShrink: 1, gap: 10 },
  names: { flexShrink: 1 },
});
