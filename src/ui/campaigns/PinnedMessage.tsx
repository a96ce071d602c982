import { memo, useRef } from 'react';
import { StyleSheet } from 'react-native';
import pin from '../../../common/assets/images/menu/pin.png';
import { host } from '../../core/host';
import { useCampaign } from '../../data/app';
import { useTranslation } from '../../i18n';
import { useCampaignPermissions } from '../../messaging/permissions/accessors';
import { ACTIONS } from '../../messaging/permissions/actions';
import { Icon } from '../kit/Icon';
import { Image } from '../kit/Image';
import { useIsLargeScreen } from '../kit/largeScreen';
import { ShowMoreText, type ShowMoreTextHandle } from '../kit/ShowMoreText';
import { TouchableOpacity } from '../kit/Touchable';
import { View } from '../kit/View';
import { useTheme } from '../theme/ThemeProvider';

interface Props {
  campaignId?: string;
  /** In place of the campaign's own, while it is being written. */
  message?: string;
}

/** Over the upper end of a campaign's messages. Who may edit the campaign gets to the editor with a press. */
export const PinnedMessage = memo(function PinnedMessage({ campaignId, message }: Props) {
  const { t } = useTranslation();
  const [campaign] = useCampaign(campaignId);
  const canEdit = useCampaignPermissions(campaignId)[ACTIONS.CAMPAIGN.EDIT];
  const text = message ?? campaign?.pinned ?? (canEdit ? t('client:campaign.pinnedMessage.hint') : '');
  if (campaign?.contact || !text) return null;
  const edit =
    campaignId && canEdit ? () => host.navigate('CAMPAIGN_PINNED_MESSAGE_EDIT', { campaignId }) : undefined;
  return <PinnedMessageView text={text} onEdit={edit} />;
});
PinnedMessage.displayName = 'PinnedMessage';

const EXPAND_ICON = 20;

/** Without `onEdit` a press on the text shows more of it. */
export function PinnedMessageView({ text, onEdit }: { text: string; onEdit?: () => void }) {
  const { t } = useTranslation();
  const theme = useTheme();
  const isLarge = useIsLargeScreen();
  const shown = useRef<ShowMoreTextHandle>(null);
  const ink = theme.colorBasic100;
  return (
    <View
      row
      align="center"
      style={[layout.bar, { backgroundColor: `${theme.colorSecondary700}F2` }, isLarge && layout.wide]}
    >
      <Image source={pin} size={16} tintColor={ink} />
      <ShowMoreText
        ref={shown}
        flex
        numberOfLines={2}
        expandedNumberOfLines={10}
        category="c2"
        color={ink}
        style={layout.text}
        containerStyle={layout.content}
        showMoreComponent={<Icon name="chevron-down" size={EXPAND_ICON} fill={ink} />}
        cover={
          onEdit ? (
            <TouchableOpacity
              accessibilityLabel={t('client:campaign.pinnedMessage.title')}
              onPress={onEdit}
              style={layout.cover}
            />
          ) : (
            // The arrow says the same to keys and screen readers.
            <TouchableOpacity
              aria-hidden
              focusable={false}
              onPress={() => shown.current?.toggle()}
              style={layout.cover}
            />
          )
        }
      >
        {text}
      </ShowMoreText>
    </View>
  );
}

const layout = StyleSheet.create({
  bar: {
    position: 'absolute',
    zIndex: 1,
    top: 0,
    left: 5,
    right: 5,
    paddingLeft: 12,
    borderBottomLeftRadius: 10,
    borderBottomRightRadius: 10,
    boxShadow: '0 2px 8px rgba(0, 0, 0, 0.2)',
    // Browsers only; the rows below would shine through.
    ...({ backdropFilter: 'blur(10px)' } as object),
  },
  wide: { left: 20, right: 20 },
  content: { flexDirection: 'row', alignItems: 'center', minHeight: 44, paddingVertical: 8, paddingRight: 2 },
  text: { flex: 1, marginHorizontal: 10 },
  cover: { position: 'absolute', top: 0, right: 0, bottom: 0, left: 0 },
});
