import { memo } from 'react';
import { ATJ_STATUS } from '../../core/constants';
import type { JoinRequest } from '../../data/app';
import { type Translate, useTranslation } from '../../i18n';
import { Icon } from '../kit/Icon';
import { getStatusTextColor } from '../kit/statusColors';
import { Text } from '../kit/Text';
import { useTheme } from '../theme/ThemeProvider';

type Request = Pick<JoinRequest, 'status' | 'reply'>;

const ANSWERS = {
  [ATJ_STATUS.ACCEPTED]: { word: 'accepted', status: 'success' },
  [ATJ_STATUS.REJECTED]: { word: 'rejected', status: 'danger' },
} as const;

export const describeRequest = ({ status, reply }: Request, t: Translate) => {
  if (status === ATJ_STATUS.ACCEPTED || status === ATJ_STATUS.REJECTED) {
    const answer = ANSWERS[status];
    const word = t(`client:lookingForPlayers.askingToJoinStatus.${answer.word}`);
    const text = t('client:chatList.askingToJoin.yourRequestWas', { status: word });
    return { text: reply ? `${text}: ${reply}` : text, status: answer.status };
  }
  if (status === ATJ_STATUS.UNLISTED) {
    const lfp = t('shared:terms.lookingForPlayers');
    return { text: t('client:chatList.askingToJoin.removedFromLFP', { lfp }), status: undefined };
  }
  return { text: t('client:chatList.askingToJoin.askedToJoin'), status: 'warning' } as const;
};

/** How one of the user's own requests to join a campaign stands, in a line or two. */
export const LFPDescription = memo(function LFPDescription({ atj }: { atj?: Request }) {
  const { t } = useTranslation();
  const theme = useTheme();
  const { text, status } = describeRequest(atj ?? {}, t);
  const color = status ? getStatusTextColor(theme, status) : theme.textHintColor;
  return (
    <Text category="c2" numberOfLines={2} color={color} style={{ fontSize: 13, lineHeight: 18 }}>
      <Icon name="moon" size={11} fill={color} /> {text}
    </Text>
  );
});
LFPDescription.displayName = 'LFPDescription';
