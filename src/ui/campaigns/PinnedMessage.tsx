import { memo, useRef, useState } from 'react';
import { StyleSheet } from 'react-native';
import pin from '../../../common/assets/images/menu/pin.png';
import { callableCampaignUpdate } from '../../core/callables';
import { unknownError } from '../../core/errors';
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
  const [isHintClosed, setHintClosed] = useState(false);
  const pinned = message ?? campaign?.pinned;
  const hint = canEdit && !isHintClosed ? t('client:campaign.pinnedMessage.hint') : '';
  const text = pinned ?? hint;
  if (campaign?.contact || !text) return null;
  if (!campaignId || !canEdit) return <PinnedMessageView text={text} />;

  const edit = () => host.navigate('CAMPAIGN_PINNED_MESSAGE_EDIT', { campaignId });
  const closeHint = () => {
    setHintClosed(true);
    callableCampaignUpdate({ campaignId, campaign: { pinned: '' } }).catch((error: unknown) => {
      setHintClosed(false);
      unknownError(error, 'PinnedMessage closeHint');
    });
  };
  const isHint = typeof pinned !== 'string';
  return <PinnedMessageView text={text} onEdit={edit} onClose={isHint ? closeHint : undefined} />;
});
PinnedMessage.displayName = 'PinnedMessage';

const EXPAND_ICON = 20;

interface ViewProps {
  text: string;
  onEdit?: () => void;
  /** For a hint, which is quieter than what somebody has pinned. */
  onClose?: () => void;
}

/** Without `onEdit` a press on the text shows more of it. */
export function PinnedMessageView({ text, onEdit, onClose }: ViewProps) {
  const { t } = useTranslation();
  const theme = useTheme();
  const isLarge = useIsLargeScreen();
  const shown = useRef<ShowMoreTextHandle>(null);
  const ink = onClose ? theme.textBasicColor : theme.colorBasic100;
  // The header and the bar's own edge leave no room around it.
  const ring = { outlineOffset: -2, ...(!onClose && { outlineColor: ink }) };
  const ground = onClose ? theme.backgroundBasicColor1 : theme.colorSecondary700;
  return (
    <View row align="center" style={[layout.bar, { backgroundColor: `${ground}F2` }, isLarge && layout.wide]}>
      <Image source={pin} size={16} tintColor={ink} />
      <ShowMoreText
        ref={shown}
        flex
        numberOfLines={onClose ? 4 : 2}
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
              style={[layout.cover, ring]}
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
      {onClose && (
        <TouchableOpacity
          accessibilityLabel={t('client:campaign.pinnedMessage.clearMessage')}
          onPress={onClose}
          style={[layout.close, ring]}
        >
          <Icon name="close-outline" size={EXPAND_ICON} fill={ink} />
        </TouchableOpacity>
      )}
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
  // As wide as the column of messages allows.
  wide: { left: 20, right: 20, maxWidth: 780, marginHorizontal: 'auto' },
  content: { flexDirection: 'row', alignItems: 'center', minHeight: 44, paddingVertical: 8, paddingRight: 2 },
  text: { flex: 1, marginHorizontal: 10 },
  close: { width: 44, height: 44, borderRadius: 10, alignItems: 'center', justifyContent: 'center' },
  cover: { borderRadius: 10, position: 'absolute', top: 0, right: 0, bottom: 0, left: 0 },
});
