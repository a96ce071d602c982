import { createElement } from 'react';
import { StyleSheet } from 'react-native';
import { type TextName, useTranslation } from '../../i18n';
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

type Reason = TextName<'client:chat.removedInput'>;

/** The texts of each reason, in the order in which they are read. */
export const getReasons = (given: Obstacles) => {
  const reasons: [holds: boolean | undefined, texts: Reason[]][] = [
    [given.isDeleted, ['cannotSendCampaign']],
    [given.userIsDisabled || given.userIsDeleted, ['notAvailable']],
    [given.blocked, ['youBlocked', 'cannotSendUser']],
    [given.blockedMe && !given.blocked, ['blockedYou', 'cannotSendUser']],
    [given.noCampaignsInCommon, ['campaignsInCommon']],
  ];
  return reasons.filter(([holds]) => holds).map(([, texts]) => texts);
};

/** In the toolbar's place. */
export function RemovedInput({ contactId, ...obstacles }: Obstacles & { contactId?: string | null }) {
  const { t } = useTranslation();
  const theme = useTheme();
  const user = <UserOnlyName category="s2" userId={contactId ?? undefined} hideWarriorBadge />;
  return (
    <View level="1" align="center" p={16} style={layout.notice}>
      <Icon name="slash" size={20} fill={theme.textHintColor} />
      {getReasons(obstacles).map(texts =>
        createElement(
          Text,
          { key: texts[0], category: 's2', appearance: 'hint', textAlign: 'center' },
          ...texts.flatMap((text, i) =>
            [i > 0 && ' ', t(`client:chat.removedInput.${text}`, { user })].flat(),
          ),
        ),
      )}
    </View>
  );
}

const layout = StyleSheet.create({ notice: { gap: 6 } });
