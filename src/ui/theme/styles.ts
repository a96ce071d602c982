import { useMemo } from 'react';
import { Platform, StyleSheet, type TextStyle, type ViewStyle } from 'react-native';

const isWeb = Platform.OS === 'web';
const size = (side: number): ViewStyle => ({ width: side, height: side });

// The web's scroll-bar colours are no part of the phone's style types.
const thinScrollbar = {
  scrollbarColor: 'rgba(0,0,0,0.5) rgba(0,0,0,0.2)',
  scrollbarWidth: 'thin',
} as ViewStyle;

export const styles = StyleSheet.create({
  flex: { flex: 1 },
  overflowVisible: { overflow: 'visible' },
  flexDirectionRow: { flexDirection: 'row' },
  justifyFlexStart: { justifyContent: 'flex-start' },
  justifyFlexEnd: { justifyContent: 'flex-end' },
  justifyCenter: { justifyContent: 'center' },
  justifySpaceBetween: { justifyContent: 'space-between' },
  justifySpaceAround: { justifyContent: 'space-around' },
  justifySpaceEvenly: { justifyContent: 'space-evenly' },
  alignStretch: { alignItems: 'stretch' },
  alignFlexStart: { alignItems: 'flex-start' },
  alignFlexEnd: { alignItems: 'flex-end' },
  alignCenter: { alignItems: 'center' },
  alignBaseline: { alignItems: 'baseline' },
  textAlignLeft: { textAlign: 'left' },
  textAlignCenter: { textAlign: 'center' },
  textAlignJustify: { textAlign: 'justify' },
  textAlignRight: { textAlign: 'right' },
  noBackgroundColor: { backgroundColor: 'transparent' },
  sizeTiny: size(24),
  sizeSmall: size(32),
  sizeMedium: size(40),
  sizeLarge: size(56),
  sizeHuge: size(80),
  scroll: isWeb ? thinScrollbar : {},
});

const capitalize = (word: string) => word.charAt(0).toUpperCase() + word.slice(1);

export const styleName = (prefix: string, variant?: string) =>
  variant ? prefix + variant.split('-').map(capitalize).join('') : prefix;

export const getStyle = (prefix: string, variant?: string): (ViewStyle & TextStyle) | undefined => {
  const name = styleName(prefix, variant);
  return Object.hasOwn(styles, name) ? styles[name as keyof typeof styles] : undefined;
};

const SIDES = ['', 'Horizontal', 'Vertical', 'Top', 'Bottom', 'Right', 'Left'] as const;
type Side = number | undefined;
const NO_SPACE: ViewStyle = {};

/** A zero adds nothing: it leaves the component's own spacing, and is set through `style`. */
const useSpacing = (kind: 'margin' | 'padding', sides: Side[]): ViewStyle =>
  useMemo(
    () =>
      sides.some(Boolean)
        ? Object.fromEntries(SIDES.flatMap((side, i) => (sides[i] ? [[kind + side, sides[i]]] : [])))
        : NO_SPACE,
    // oxlint-disable-next-line react/exhaustive-deps -- the list is new at each drawing, its numbers are not
    [kind, ...sides],
  );

export const useMarginStyle = (m?: Side, mh?: Side, mv?: Side, mt?: Side, mb?: Side, mr?: Side, ml?: Side) =>
  useSpacing('margin', [m, mh, mv, mt, mb, mr, ml]);

export const usePaddingStyle = (p?: Side, ph?: Side, pv?: Side, pt?: Side, pb?: Side, pr?: Side, pl?: Side) =>
  useSpacing('padding', [p, ph, pv, pt, pb, pr, pl]);

export { getShadow } from '../../core/layout';
