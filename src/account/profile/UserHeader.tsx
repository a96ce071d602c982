/*
 * Draws the top of a user's profile: avatar, name, the code that can be copied, and pills for a
 * block, a ban or a deleted account. Avatar and name need only the id, while code and ban or
 * deletion are read from the user. With isDedaVuv set, code and pills are left out altogether.
 */
import { StyleSheet } from 'react-native';
import { getUserAvailabilityStatuses, type User, useUserContactBlockInfo } from '../../data/app';
import { useTranslation } from '../../i18n';
import { AvatarUser } from '../../ui/avatar';
import { copyTextToClipboard, Icon, Text, TouchableOpacity, View } from '../../ui/kit';
import { BannedPill, BlockedPill, DeletedPill, UserOnlyName } from '../../ui/names';

interface Props {
  userId: string;
  /**
   * May be missing; the place of the code then stays empty.
   */
  user?: User;
  isDedaVuv: boolean;
}

/**
 * The # is only shown and read out: a press copies the bare code.
 */
function PublicCode({ code }: { code: string }) {
  const { t } = useTranslation();
  return (
    <TouchableOpacity
      accessibilityLabel={`${t('client:chat.message.copyText')} #${code}`}
      onPress={() => copyTextToClipboard(code)}
      hitSlop={10}
      style={layout.code}
    >
      <Text category="p2" appearance="hint" style={layout.number}>
        #{code}
      </Text>
      <Icon name="clipboard-outline" size={16} />
    </TouchableOpacity>
  );
}

function Standing({ userId, user }: Omit<Props, 'isDedaVuv'>) {
  // anyBlock decides whether there is a pill, and blocked is just handed on to it. The two can
  // differ, so one does not stand for the other.
  const { blocked, anyBlock } = useUserContactBlockInfo(userId);
  const { isBanned, isDeleted } = getUserAvailabilityStatuses(user);
  // An empty row would still be a child of the header and take up one more of its gaps.
  if (!anyBlock && !isBanned && !isDeleted) return null;
  return (
    <View row style={layout.pills}>
      {anyBlock && <BlockedPill size="small" blocked={blocked} />}
      {isBanned && <BannedPill size="small" />}
      {isDeleted && <DeletedPill size="small" />}
    </View>
  );
}

export function UserHeader({ userId, user, isDedaVuv }: Props) {
  // The code is part of the protected data, so it can be missing even when there is a user.
  const code = user?.protected?.code;
  return (
    <View align="center" style={layout.header}>
      <AvatarUser userId={userId} size="huge" />
      <UserOnlyName userId={userId} category="h5" textAlign="center" accessibilityRole="header" mt={6} />
      {!isDedaVuv && <View style={layout.codePlace}>{!!code && <PublicCode code={code} />}</View>}
      {!isDedaVuv && <Standing userId={userId} user={user} />}
    </View>
  );
}

const layout = StyleSheet.create({
  header: { gap: 4 },
  // It comes after the name, and moves nothing.
  codePlace: { minHeight: 20 },
  code: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  number: { fontVariant: ['tabular-nums'] },
  pills: { gap: 6 },
});
