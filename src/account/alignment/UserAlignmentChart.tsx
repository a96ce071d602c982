/*
 * Shows the alignment page of one user: the name of the alignment as heading, the chart, and an
 * explanation of the points. The user comes from the route's `userId`, the community's point from
 * its own hook. Neither is waited for: the page is drawn at once and changes when the values
 * arrive.
 */
import { StyleSheet } from 'react-native';
import { ALIGNMENTS } from '../../core/constants';
import type { ScreenProps } from '../../core/routes';
import { useUser } from '../../data/app';
import { useTranslation } from '../../i18n';
import { Screen, ScrollView, Text } from '../../ui/kit';
import { getReadingStop } from '../../ui/kit/keys';
import { getAligmentName, getAligmentStatus } from './alignment';
import { Chart } from './Chart';
import { useZundAlignment } from './useZundAlignment';

/**
 * Each of these values becomes part of two translation keys, `shared:alignments.…` and
 * `client:user.alignmentChart.…Desc`, so both texts must exist for it.
 */
const { EVIL, GOOD, CHAOTIC, LAWFUL } = ALIGNMENTS;

/** How points are won and lost. */
function AlignmentExplanation() {
  const { t } = useTranslation();
  return (
    <>
      <Text category="s1" textAlign="center" mt={12}>
        {t('client:user.alignmentChart.beGood')}
      </Text>
      <Text category="p2">{t('client:user.alignmentChart.description1')}</Text>
      <Text category="p2">{t('client:user.alignmentChart.description2')}</Text>
      {[EVIL, GOOD, CHAOTIC, LAWFUL].map(name => (
        <Text key={name} category="p2">
          <Text category="label">{t(`shared:alignments.${name}`)}: </Text>
          {t(`client:user.alignmentChart.${name}Desc`)}
        </Text>
      ))}
    </>
  );
}

export function UserAlignmentChart({ route: { params } }: ScreenProps<'USER_ALIGNMENT'>) {
  const { userId } = params;
  const { t } = useTranslation();
  const [user] = useUser(userId);
  const zundAlignment = useZundAlignment();
  // Undefined while there is no user or no `protected` part. Heading and chart both take that as
  // no points, so they agree on neutral instead of failing.
  const alignment = user?.protected?.alignment;
  return (
    <Screen level="2">
      <ScrollView
        {...getReadingStop(t('client:user.alignmentChart.title'))}
        flex
        contentContainerStyle={layout.page}
      >
        <Text category="h5" textAlign="center" accessibilityRole="header">
          {getAligmentName(getAligmentStatus(alignment))}
        </Text>
        <Chart userId={userId} userAlignment={alignment} zundAlignment={zundAlignment} />
        <AlignmentExplanation />
      </ScrollView>
    </Screen>
  );
}

const layout = StyleSheet.create({ page: { padding: 15, paddingTop: 8, gap: 12 } });
