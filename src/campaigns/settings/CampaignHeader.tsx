/*
 * Heads the settings with the campaign's avatar, name, code and description. The description
 * decides the layout: with one, avatar and names stand side by side above it; without one, they
 * are stacked and centred. Pressing the code copies it to the clipboard.
 */
import { StyleSheet } from 'react-native';
import type { Campaign } from '../../data/app';
import { useTranslation } from '../../i18n';
import { AvatarCampaign } from '../../ui/avatar';
import { copyTextToClipboard, Icon, ShowMoreText, Text, TouchableOpacity, View } from '../../ui/kit';

/** Which campaign it is. The code tells apart those of one name. */
export function CampaignHeader({ campaign }: { campaign: Campaign }) {
  // The code is shown and read out with a “#” in front, but copied without it.
  const { t } = useTranslation();
  // The protected part may be missing, and the empty default keeps the nested destructuring from
  // throwing; the code is then undefined and its button is not drawn.
  const { name, description, protected: { code } = {} } = campaign;
  // An empty description counts as none, just as it does for the text at the bottom, so the two
  // cannot disagree.
  const isCentred = !description;
  return (
    <View style={layout.header}>
      <View row={!isCentred} align="center" style={layout.names}>
        <AvatarCampaign campaign={campaign} size="huge" />
        <View flex={!isCentred} align={isCentred ? 'center' : 'flex-start'}>
          <Text category="h4" textAlign={isCentred ? 'center' : undefined}>
            {name}
          </Text>
          {!!code && (
            <TouchableOpacity
              accessibilityLabel={`${t('client:chat.message.copyText')} #${code}`}
              onPress={() => copyTextToClipboard(code)}
              hitSlop={10}
              style={layout.code}
            >
              <Text category="s2" appearance="hint">
                #{code}
              </Text>
              <Icon name="clipboard-outline" size={16} />
            </TouchableOpacity>
          )}
        </View>
      </View>
      {!!description && <ShowMoreText category="p2">{description}</ShowMoreText>}
    </View>
  );
}

const layout = StyleSheet.create({
  header: { gap: 12, paddingHorizontal: 3 },
  names: { gap: 15 },
  code: { flexDirection: 'row', alignItems: 'center', gap: 6, paddingVertical: 6 },
});
