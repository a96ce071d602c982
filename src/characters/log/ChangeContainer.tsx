/*
 * Draws the frame of one row in the character log: a round icon colored by the kind of change, a
 * piece of vertical line behind it, and a bordered box for the content. The kind and the new value
 * go through `getActionIcon`, whose status name then builds the theme keys for the icon's colors.
 * The line pieces of neighboring rows meet, so rows have to be stacked directly and the last one
 * told that it is last. `ChangeArrow` stands apart from this and goes between two values inside a
 * box.
 */
import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import type { CharacterLogItemType } from '../../core/clientConstants';
import { checkIsDark } from '../../core/layout/checkIsDark';
import { Icon, useTheme, View } from '../../ui/kit';

const EDITED = { icon: 'edit-outline', status: 'Warning' } as const;
/**
 * `satisfies` makes a kind without an entry a type error, yet keeps the literal status names that
 * the theme keys are built from.
 */
const KINDS = {
  COLOR: { icon: 'color-palette-outline', status: 'Secondary' },
  PLAYERS: { icon: 'people-outline', status: 'Primary' },
  INVENTORY: { icon: 'cube-outline', status: 'Info' },
  SHEET_FIELD: { icon: 'file-text-outline', status: 'Success' },
  NAME: EDITED,
  AVATAR: EDITED,
} as const satisfies Record<CharacterLogItemType, object>;
const REMOVED_AVATAR = { icon: 'trash-outline', status: 'Danger' } as const;

/**
 * Only an avatar looks at the new value: null, undefined or an empty string gives the trash icon.
 */
export const getActionIcon = (type: CharacterLogItemType, newValue: unknown) =>
  type === 'AVATAR' && !newValue ? REMOVED_AVATAR : KINDS[type];

interface Props {
  type: CharacterLogItemType;
  newValue?: unknown;
  /** No line leads on from it. */
  isLast: boolean;
  children: ReactNode;
}

/** One row of a change: the sign of its kind, on the line that joins it to who made it, and what it says. */
export function ChangeContainer({ type, newValue, isLast, children }: Props) {
  const theme = useTheme();
  const { icon, status } = getActionIcon(type, newValue);
  const isDark = checkIsDark(theme);
  return (
    <View row overflowVisible style={layout.change}>
      <View
        style={[
          layout.line,
          { backgroundColor: theme.colorBasicTransparent300 },
          isLast ? layout.lastLine : layout.leadingOn,
        ]}
      />
      <View
        center
        style={[
          layout.icon,
          {
            backgroundColor: theme[`color${status}${isDark ? 900 : 100}`],
            borderColor: theme.backgroundBasicColor1,
          },
        ]}
      >
        <Icon name={icon} size={16} fill={theme[`color${status}${isDark ? 200 : 800}`]} />
      </View>
      <View flex style={[layout.box, { borderColor: theme.colorBasicTransparent300 }]}>
        {children}
      </View>
    </View>
  );
}

/** Between the old value and the new one; screen readers have a word for the sign. */
export function ChangeArrow({ icon = 'arrowhead-right-outline' }: { icon?: string }) {
  return (
    <View role="img" aria-label="→">
      <Icon name={icon} size={18} fill={useTheme().fieldEdge} />
    </View>
  );
}

/**
 * The line starts 8 above the row to bridge its top margin, hence `overflowVisible`. At left 15
 * and 2 wide it is centered on the 32 wide icon.
 */
const layout = StyleSheet.create({
  change: { gap: 8, marginTop: 8 },
  line: { position: 'absolute', left: 15, top: -8, width: 2 },
  lastLine: { height: 16 },
  leadingOn: { bottom: 0 },
  icon: { width: 32, height: 32, borderRadius: 16, borderWidth: 3, marginTop: 6 },
  box: { borderWidth: 1, borderRadius: 12, paddingHorizontal: 12, paddingVertical: 8 },
});
