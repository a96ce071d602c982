import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { CHAT_TYPES, type ChatType } from '../../../core/chatEnums';
import {
  HEADER_SUBTITLE_APPEARANCE,
  HEADER_SUBTITLE_CATEGORY,
  HEADER_SUBTITLE_STATUS,
  HEADER_TITLE_APPEARANCE,
  HEADER_TITLE_CATEGORY,
  HEADER_TITLE_STATUS,
} from '../../../core/layout';
import { AvatarCampaign, AvatarUser } from '../../../ui/avatar';
import { Text, TouchableOpacity, View } from '../../../ui/kit';
import { IN_FRAME } from '../../../ui/kit/Text';

interface Props {
  /** Without one nothing is known of the chat yet. */
  title?: string;
  subtitle?: ReactNode;
  avatarUrl?: string;
  type: ChatType;
  /** The other one in a private chat. */
  userId?: string;
  onPress?: () => void;
}

export const HeaderSubtitle = ({ children }: { children: ReactNode }) => (
  <Text
    {...IN_FRAME}
    category={HEADER_SUBTITLE_CATEGORY}
    appearance={HEADER_SUBTITLE_APPEARANCE}
    status={HEADER_SUBTITLE_STATUS}
    numberOfLines={1}
    style={layout.subtitle}
  >
    {children}
  </Text>
);

/** With whom or in what one talks. */
export function ChatHeader({ title, subtitle, avatarUrl, type, userId, onPress }: Props) {
  if (!title) return null;
  const content = (
    <>
      {type === CHAT_TYPES.PRIVATE_CHAT ? (
        <AvatarUser userId={userId} size="small" showStatusBadge checkHasCampaignsInCommon />
      ) : (
        <AvatarCampaign campaign={{ name: title, avatarUrl }} size="small" />
      )}
      <View style={layout.texts}>
        <Text
          {...IN_FRAME}
          category={HEADER_TITLE_CATEGORY}
          appearance={HEADER_TITLE_APPEARANCE}
          status={HEADER_TITLE_STATUS}
          accessibilityRole="header"
          isTitle
          numberOfLines={1}
        >
          {title}
        </Text>
        {typeof subtitle === 'string' ? <HeaderSubtitle>{subtitle}</HeaderSubtitle> : subtitle}
      </View>
    </>
  );
  return onPress ? (
    <TouchableOpacity onPress={onPress} style={layout.row}>
      {content}
    </TouchableOpacity>
  ) : (
    <View style={layout.row}>{content}</View>
  );
}

const layout = StyleSheet.create({
  row: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: 10 },
  texts: { flexShrink: 1, alignItems: 'flex-start' },
  // Also beside a mark it ends before the header's buttons.
  subtitle: { flexShrink: 1 },
});
