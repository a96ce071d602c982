/*
 * Holds the text pieces from which chat rows build their descriptions. DescriptionText sets the
 * look and caps it at two lines; the cap comes after the spread props, so a caller can change the
 * category but not the number of lines.
 */
import { memo } from 'react';
import { CHAT_STATUS, type ChatStatus } from '../../core/chatEnums';
import { useUserCampaign } from '../../data/app';
import { useTranslation } from '../../i18n';
import { Text, useTheme } from '../../ui/kit';
import type { KitTextProps } from '../../ui/kit/Text';
import { MessageParsed } from '../../ui/message';

/** What a chat's row says under its title. */
export const DescriptionText = (props: KitTextProps) => <Text category="c1" {...props} numberOfLines={2} />;

interface ParsedProps {
  campaignId: string;
  text: string;
  dice?: boolean;
}

/** A message as the chat itself would show it, but that nothing in it can be pressed. */
export const DescriptionParsedText = memo(function DescriptionParsedText({
  campaignId,
  text,
  dice,
}: ParsedProps) {
  const theme = useTheme();
  // The user's own record decides on formatting and roll results; until it is there, both settings
  // are undefined.
  const [record] = useUserCampaign(campaignId);
  return (
    <MessageParsed
      category="c1"
      color={theme.textBasicColor}
      campaignId={campaignId}
      text={text}
      dice={dice}
      disableTextFormatting={record?.disableTextFormatting}
      showRollResult={record?.showRollResult}
      disableEvents
    />
  );
});
DescriptionParsedText.displayName = 'DescriptionParsedText';

/**
 * Only LOADING gets the loading text; any other status, NEW_CONTACT included, says that there are
 * no messages yet.
 */
export function NoMessagesYet({ status }: { status: ChatStatus }) {
  const { t } = useTranslation();
  return (
    <DescriptionText italic appearance="hint">
      {t(status === CHAT_STATUS.LOADING ? 'shared:common.loading' : 'client:chatList.noMessagesYet')}
    </DescriptionText>
  );
}
