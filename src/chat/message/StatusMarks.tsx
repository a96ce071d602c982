import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { MESSAGE_CHANGE_TYPES, MESSAGE_STATUS } from '../../core/constants';
import type { LocalMessage } from '../../data/app/records';
import { useTranslation } from '../../i18n';
import { Icon, Text, useTheme } from '../../ui/kit';

interface MarkProps {
  /** Spoken, and shown to a pointer that rests on the sign. */
  meaning: string;
  isOwn: boolean;
  children: ReactNode;
}

function Mark({ meaning, isOwn, children }: MarkProps) {
  const theme = useTheme();
  const [isHovered, setHovered] = useState(false);
  return (
    <View
      role="img"
      aria-label={meaning}
      onPointerEnter={() => setHovered(true)}
      onPointerLeave={() => setHovered(false)}
      style={layout.mark}
    >
      {children}
      {isHovered && (
        <View
          aria-hidden
          style={[
            layout.meaning,
            isOwn ? layout.before : layout.after,
            { backgroundColor: theme.backgroundAlternativeColor1 },
          ]}
        >
          <Text category="c1" color={theme.textAlternateColor} numberOfLines={1}>
            {meaning}
          </Text>
        </View>
      )}
    </View>
  );
}

const getSigns = ({ origText, change, status, isUnderway }: LocalMessage, isOwn: boolean) => [
  !!origText && ({ name: 'rolled', sign: '#' } as const),
  change === MESSAGE_CHANGE_TYPES.EDITED &&
    ({ name: 'edited', sign: <Icon name="edit-outline" size={13} /> } as const),
  // It promises that the message outlives the page.
  isOwn && status === MESSAGE_STATUS.PENDING && !isUnderway && ({ name: 'waiting', sign: '○' } as const),
  isOwn && status === MESSAGE_STATUS.SYNC && ({ name: 'sent', sign: '✓' } as const),
];

/** What has become of a message, in a narrow column outside its body. */
export function StatusMarks({ message, isOwn }: { message: LocalMessage; isOwn: boolean }) {
  const { t } = useTranslation();
  const signs = getSigns(message, isOwn).filter(sign => !!sign);
  if (signs.length === 0) return null;
  return (
    <View style={[layout.marks, isOwn ? layout.left : layout.right]}>
      {signs.map(({ name, sign }) => (
        <Mark key={name} meaning={t(`client:chat.message.marks.${name}`)} isOwn={isOwn}>
          {typeof sign === 'string' ? (
            <Text category="c2" appearance="hint">
              {sign}
            </Text>
          ) : (
            sign
          )}
        </Mark>
      ))}
    </View>
  );
}

const layout = StyleSheet.create({
  // It takes no width, or the bubbles would not line up.
  marks: { position: 'absolute', top: 6, alignItems: 'center', gap: 2, minWidth: 14, zIndex: 1 },
  left: { right: '100%', marginRight: 4 },
  right: { left: '100%', marginLeft: 4 },
  mark: { alignItems: 'center', minWidth: 14 },
  meaning: {
    position: 'absolute',
    bottom: '100%',
    marginBottom: 4,
    paddingHorizontal: 8,
    paddingVertical: 4,
    borderRadius: 6,
    pointerEvents: 'none',
  },
  before: { right: 0 },
  after: { left: 0 },
});
