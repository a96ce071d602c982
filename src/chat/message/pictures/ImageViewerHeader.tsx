import { StyleSheet } from 'react-native';
import type { ImageViewerProps } from '../../../core/sharedValues';
import { useTranslation } from '../../../i18n';
import dayjs from '../../../i18n/dates';
import { AvatarUser } from '../../../ui/avatar';
import { Button, SafeAreaView, Text, useTheme, View } from '../../../ui/kit';
import { UserOnlyName } from '../../../ui/names';

interface Props {
  info: ImageViewerProps['imageInfo'];
  onDismiss: () => void;
  onShare: () => void;
  loading: boolean;
}

/** Who sent the picture and when, over its upper end. */
export function ImageViewerHeader({ info: { player, sTime }, onDismiss, onShare, loading }: Props) {
  const { t } = useTranslation();
  const theme = useTheme();
  return (
    <SafeAreaView style={[layout.bar, { backgroundColor: `${theme.backgroundBasicColor2}EE` }]}>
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

const layout = StyleSheet.create({
  bar: { position: 'absolute', top: 0, left: 0, right: 0 },
  row: { height: 64, paddingHorizontal: 10, gap: 10 },
  sender: { flexShrink: 1, gap: 10 },
  names: { flexShrink: 1 },
});
