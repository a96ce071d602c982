/*
 * Shows small signs beside a message for its state: rolled, edited, waiting or sent. The message
 * and its ownership decide which signs there are, and each is drawn with a translated meaning as
 * its label. A waiting sign that has stood too long also has its name shown.
 */
import { StyleSheet, View } from 'react-native';
import { MESSAGE_CHANGE_TYPES, MESSAGE_STATUS } from '../../core/constants';
import type { LocalMessage } from '../../data/app/records';
import { useTranslation } from '../../i18n';
import { Icon, NamedSign, Text } from '../../ui/kit';
import { checkIsWaiting, useIsLate } from './waiting';

/**
 * The order here is the order on the screen. Rolled and edited can appear on anybody's message,
 * waiting and sent on the user's own alone; a sign that does not apply leaves false for the caller
 * to filter out.
 */
const getSigns = (message: LocalMessage, isOwn: boolean) => [
  !!message.origText && ({ name: 'rolled', sign: '#' } as const),
  message.change === MESSAGE_CHANGE_TYPES.EDITED &&
    ({ name: 'edited', sign: <Icon name="edit-outline" size={13} /> } as const),
  isOwn && checkIsWaiting(message) && ({ name: 'waiting', sign: '○' } as const),
  isOwn && message.status === MESSAGE_STATUS.SYNC && ({ name: 'sent', sign: '✓' } as const),
];

/** What has become of a message, in a narrow column outside its body. */
export function StatusMarks({ message, isOwn }: { message: LocalMessage; isOwn: boolean }) {
  const { t } = useTranslation();
  const signs = getSigns(message, isOwn).filter(sign => !!sign);
  // This hook must stay above the early return: a message can gain or lose its signs between
  // renders, and React needs the same hooks each time.
  const isLate = useIsLate(signs.some(({ name }) => name === 'waiting'));
  if (signs.length === 0) return null;
  return (
    <View style={[layout.marks, isOwn ? layout.left : layout.right]}>
      {signs.map(({ name, sign }) => {
        // The name of a sign is the end of its translation key, so a new sign needs a text under
        // marks as well.
        const meaning = t(`client:chat.message.marks.${name}`);
        return (
          <NamedSign
            key={name}
            name={meaning}
            from={isOwn ? 'right' : 'left'}
            isNamed={isLate && name === 'waiting'}
          >
            <View role="img" aria-label={meaning} style={layout.mark}>
              {typeof sign === 'string' ? (
                <Text category="c2" appearance="hint">
                  {sign}
                </Text>
              ) : (
                sign
              )}
            </View>
          </NamedSign>
        );
      })}
    </View>
  );
}

const layout = StyleSheet.create({
  // It takes no width, or the bubbles would not line up.
  marks: { position: 'absolute', top: 6, alignItems: 'center', gap: 2, minWidth: 14, zIndex: 1 },
  left: { right: '100%', marginRight: 4 },
  right: { left: '100%', marginLeft: 4 },
  mark: { alignItems: 'center', minWidth: 14 },
});
