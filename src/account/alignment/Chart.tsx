/*
 * Draws the alignment grid with two dots on it, one for the user and one for the community, and a
 * legend below. The names of the user's status pick the highlighted cell, while the raw points
 * place the dots, so a dot moves smoothly within the grid and the highlight jumps from cell to
 * cell. The height follows from the measured width, which is known only after the first layout.
 */
import { useState } from 'react';
import { type LayoutChangeEvent, StyleSheet } from 'react-native';
import { ALIGNMENTS_CHAOS_LAW, ALIGNMENTS_EVIL_GOOD } from '../../core/constants';
import type { AlignmentPoints } from '../../core/records';
import { useTranslation } from '../../i18n';
import { Text, useTheme, View } from '../../ui/kit';
import { UserOnlyName } from '../../ui/names';
import { type AlignmentStatus, getAligmentStatus, getDotPosition } from './alignment';
import { Dot } from './Dot';

interface QuadrantProps {
  alignmentName: AlignmentStatus;
  selected: boolean;
}

/**
 * The name on the law axis stands on the first line and the one on the good axis on the second. An
 * unselected cell gets `false` as its style, which React Native ignores.
 */
function AlignmentQuadrant({ alignmentName: { lc, ge }, selected }: QuadrantProps) {
  const { t } = useTranslation();
  const theme = useTheme();
  return (
    <View flex center style={selected && { backgroundColor: theme.colorSuccessTransparent200 }}>
      <Text
        category="label"
        textAlign="center"
        status={selected ? 'success' : undefined}
        appearance="hint"
        style={layout.cell}
      >
        {`${t(`shared:alignments.${lc}`)}\n${t(`shared:alignments.${ge}`)}`}
      </Text>
    </View>
  );
}

interface Props {
  userId: string;
  /**
   * Without points the user's dot gets right 0% and bottom 0%, and so stands in the centre.
   */
  userAlignment?: AlignmentPoints;
  /** Of all users together. */
  zundAlignment: AlignmentPoints;
}

/** Where a user stands between law and chaos, good and evil, and where the community does. */
export function Chart({ userId, userAlignment, zundAlignment }: Props) {
  const { t } = useTranslation();
  const theme = useTheme();
  // Stays 0 until `onLayout` reports, so the first pass has no minimum height. A width of 320 then
  // gives 320 / 1.6 = 200.
  const [width, setWidth] = useState(0);
  const status = getAligmentStatus(userAlignment);
  // Only the colour: which edges are drawn is decided by the border widths in `layout`.
  const line = { borderColor: theme.backgroundBasicColor3 };
  const [userColor, zundColor] = [theme.colorSuccess600, theme.colorPrimary500];
  // Each dot is centred in a box that starts at the chart's top left corner. If 50 is within the
  // limit, lc 50 and ge 0 leave 50% free on the right: the box covers the left half and the dot
  // stands at a quarter of the width. Negative points stretch the box past the edge, hence
  // `overflowVisible`. The user's box comes last, so that dot lies on top where both meet.
  return (
    <>
      <View
        level="1"
        overflowVisible
        onLayout={(event: LayoutChangeEvent) => setWidth(event.nativeEvent.layout.width)}
        style={[layout.chart, line, { minHeight: width / 1.6 }]}
      >
        {ALIGNMENTS_EVIL_GOOD.map((ge, row) => (
          <View key={ge} flex row style={[line, row === 1 && layout.middleRow]}>
            {ALIGNMENTS_CHAOS_LAW.map((lc, column) => (
              <View key={lc} flex style={[line, column === 1 && layout.middleColumn]}>
                <AlignmentQuadrant
                  alignmentName={{ lc, ge }}
                  selected={lc === status.lc && ge === status.ge}
                />
              </View>
            ))}
          </View>
        ))}
        <View center overflowVisible style={[layout.place, getDotPosition(zundAlignment)]}>
          <Dot animated color={zundColor} delay={500} />
        </View>
        <View center overflowVisible style={[layout.place, getDotPosition(userAlignment)]}>
          <Dot animated color={userColor} />
        </View>
      </View>
      <View row justify="space-evenly" style={layout.legend}>
        <View row align="center" style={layout.entry}>
          <Dot color={userColor} />
          <UserOnlyName userId={userId} canShowYou category="p2" />
        </View>
        <View row align="center" style={layout.entry}>
          <Dot color={zundColor} />
          <Text category="p2">{t('client:user.alignmentChart.zundUsers')}</Text>
        </View>
      </View>
    </>
  );
}

/**
 * Only the middle row and the middle column have inner borders. With three names on each axis that
 * makes one line between neighbours, where borders on all cells would double them.
 */
const layout = StyleSheet.create({
  chart: { borderWidth: 1, borderRadius: 12, marginVertical: 4 },
  middleRow: { borderTopWidth: 1, borderBottomWidth: 1 },
  middleColumn: { borderLeftWidth: 1, borderRightWidth: 1 },
  // Most users stand in the middle: their dot lies between the two words.
  cell: { fontSize: 13, lineHeight: 30 },
  place: { position: 'absolute', top: 0, left: 0, pointerEvents: 'none' },
  // A long name takes a line of its own.
  legend: { flexWrap: 'wrap', columnGap: 12, rowGap: 4 },
  entry: { gap: 8, flexShrink: 1 },
});
