import { StyleSheet, View } from 'react-native';
import { MESSAGE_CHANGE_TYPES, MESSAGE_STATUS } from '../../core/constants';
import { SECOND } from '../../core/time';
import type { LocalMessage } from '../../data/app/records';
import { useTranslation } from '../../i18n';
import { Icon, NamedSign, Text } from '../../ui/kit';
import { useLasting } from '../../ui/useLasting';

const getSigns = ({ origText, change, status, isUnderway }: LocalMessage, isOwn: boolean) => [
  !!origText && ({ name: 'rolled', sign: '#' } as const),
  change === MESSAGE_CHANGE_TYPES.EDITED &&
    ({ name: 'edited', sign: <Icon name="edit-outline" size={13} /> } as const),
  // It promises that the message outlives the page.
  isOwn && status === MESSAGE_STATUS.PENDING && !isUnderway && ({ name: 'waiting', sign: '○' } as const),
  isOwn && status === MESSAGE_STATUS.SYNC && ({ name: 'sent', sign: '✓' } as const),
];

/** Then it is no longer the moment that every message takes. */
const LONG = 8 * SECOND;

/** What has become of a message, in a narrow column outside its body. */
export function StatusMarks({ message, isOwn }: { message: LocalMessage; isOwn: boolean }) {
  const { t } = useTranslation();
  const signs = getSigns(message, isOwn).filter(sign => !!sign);
  const isLate = useLasting(
    signs.some(({ name }) => name === 'waiting'),
    LONG,
  );
  if (signs.length === 0) return null;
  return (
    <View style={[layout.marks, isOwn ? layout.left : layout.right]}>
      {signs.map(({ name, sign }) => {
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
