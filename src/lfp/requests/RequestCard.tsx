/*
 * Draws the card of a request to join: avatar, name, age and message, with room for buttons below.
 * It serves both the list and the details, and `onPress` tells them apart: with it the message is
 * cut at 10 lines and the avatar is medium, without it the text is whole and the avatar large.
 */
import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { useNavigation } from '../../core/navigation';
import type { JoinRequest } from '../../data/app';
import { useTranslation } from '../../i18n';
import { getSince } from '../../i18n/since';
import { AvatarUser } from '../../ui/avatar';
import { Text, TouchableOpacity, useTheme, View, VR } from '../../ui/kit';
import { UserOnlyName } from '../../ui/names';

interface Props {
  request: JoinRequest;
  /** Without it the whole message is shown. */
  onPress?: () => void;
  /**
   * Stops presses on the text only; the avatar still leads to the profile.
   */
  disabled?: boolean;
  /**
   * Stands below the text, outside its touchable area, so pressing a button there doesn't open the
   * request as well.
   */
  children?: ReactNode;
}

/** Who asks to join, since when and why. */
export function RequestCard({ request, onPress, disabled, children }: Props) {
  const { t } = useTranslation();
  const theme = useTheme();
  const navigation = useNavigation();
  // Each of these may be missing: without `userId` there is neither avatar nor name, without
  // `askedAt` no age, and an empty `why` gives way to a hint that there is no message.
  const { userId, askedAt, why } = request;
  return (
    <View level="1" style={[layout.card, { borderColor: theme.backgroundBasicColor4 }]}>
      <View row align="flex-start">
        {!!userId && (
          <AvatarUser
            userId={userId}
            size={onPress ? 'medium' : 'large'}
            onPress={() => navigation.navigate('USER_PUBLIC_PROFILE', { userId })}
          />
        )}
        <VR level="4" style={layout.rule} />
        <TouchableOpacity disabled={disabled} onPress={onPress} style={layout.text}>
          <View row align="baseline" justify="space-between" style={layout.head}>
            {!!userId && <UserOnlyName userId={userId} category="s1" numberOfLines={1} style={layout.name} />}
            {!!askedAt && (
              <Text category="c1" status="info" numberOfLines={1} style={layout.time}>
                {getSince(askedAt)}
              </Text>
            )}
          </View>
          <Text
            category="p2"
            italic
            appearance={why ? undefined : 'hint'}
            numberOfLines={onPress ? 10 : undefined}
          >
            {why || t('client:lookingForPlayers.askedToJoin.noMessage')}
          </Text>
        </TouchableOpacity>
      </View>
      {children}
    </View>
  );
}

/**
 * In the head only the name may shrink, so a long one is cut while the age stays readable.
 */
const layout = StyleSheet.create({
  card: { padding: 14, gap: 10, borderWidth: 1, borderRadius: 12 },
  rule: { alignSelf: 'stretch', marginHorizontal: 12, marginVertical: 2 },
  text: { flex: 1, gap: 2, borderRadius: 5 },
  head: { gap: 8 },
  name: { flexShrink: 1 },
  time: { flexShrink: 0 },
});
