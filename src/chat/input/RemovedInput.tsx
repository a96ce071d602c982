import { createElement } from 'react';
import { StyleSheet } from 'react-native';
import { useTranslation } from '../../i18n';
import { Icon, Text, useTheme, View } from '../../ui/kit';
import { UserOnlyName } from '../../ui/names';

/** Why nothing can be written in a chat. */
export interface Obstacles {
  isDeleted?: boolean;
  blocked?: boolean;
  blockedMe?: boolean;
  userIsDisabled?: boolean;
  userIsDeleted?: boolean;
  noCampaignsInCommon?: boolean;
}

const REASONS = 'client:chat.removedInput';
const { CANNOT_SEND, ...TEXTS } = {
  CANNOT_SEND: `${REASONS}.cannotSendUser`,
  DELETED: `${REASONS}.cannotSendCampaign`,
  NOT_AVAILABLE: `${REASONS}.notAvailable`,
  YOU_BLOCKED: `${REASONS}.youBlocked`,
  BLOCKED_YOU: `${REASONS}.blockedYou`,
  NONE_IN_COMMON: `${REASONS}.campaignsInCommon`,
} as const;

/** In the order in which they are read. */
const getReasons = (given: Obstacles) => {
  const reasons: [holds: boolean | undefined, keys: string[]][] = [
    [given.isDeleted, [TEXTS.DELETED]],
    [given.userIsDisabled || given.userIsDeleted, [TEXTS.NOT_AVAILABLE]],
    [given.blocked, [TEXTS.YOU_BLOCKED, CANNOT_SEND]],
    [given.blockedMe && !given.blocked, [TEXTS.BLOCKED_YOU, CANNOT_SEND]],
    [given.noCampaignsInCommon, [TEXTS.NONE_IN_COMMON]],
  ];
  return reasons.filter(([holds]) => holds).map(([, keys]) => keys);
};

/** In the toolbar's place. */
export function RemovedInput({ contactId, ...obstacles }: Obstacles & { contactId?: string | null }) {
  const { t } = useTranslation();
  const theme = useTheme();
  const user = <UserOnlyName category="s2" userId={contactId ?? undefined} hideWarriorBadge />;
  return (
    <View level="1" align="center" p={16} style={layout.notice}>
      <Icon name="slash" size={20} fill={theme.textHintColor} />
      {getReasons(obstacles).map(keys =>
        createElement(
          Text,
          { key: keys[0], category: 's2', appearance: 'hint', textAlign: 'center' },
          ...keys.flatMap((key, i) => [i > 0 && ' ', t(key, { user })].flat()),
        ),
      )}
    </View>
  );
}

const layout = StyleSheet.create({ notice: { gap: 6 } });
