/*
 * Takes the user through a report and sends it at the end. The answers gather in one draft, and
 * the rest follows from it on each render: getPages gives the pages, index picks the one in view,
 * and checkIsAnswered decides whether the next button works. Pages hand their answers up through
 * answer, and on the last page the next button sends the draft together with the ids from the
 * route.
 */
import { useEffect, useRef, useState } from 'react';
import { Animated, type View as PlatformView, StyleSheet, useWindowDimensions } from 'react-native';
import { logEvent } from '../../core/analytics';
import { unknownError } from '../../core/errors';
import { POPUP_WIDTH } from '../../core/layout';
import { useNavigation } from '../../core/navigation';
import type { ScreenProps } from '../../core/routes';
import { Toast } from '../../core/toast';
import { useTranslation } from '../../i18n';
import { Screen, useIsLargeScreen, ViewPager, WalkthroughFooter } from '../../ui/kit';
import { enterTitle } from '../../ui/kit/keys';
import { useHeaderHeight } from '../../ui/kit/useHeaderHeight';
import { checkIsAnswered, getPages, type ReportDraft } from './draft';
import { ReportArea, ReportDisclaimer, ReportHow, ReportReason, ReportReview } from './pages';
import { ReportContextHeader } from './ReportContextHeader';
import { sendReport } from './sendReport';

/** A popup takes the size of what it holds: every page gets the same, so that the buttons stay under the pointer. */
const usePageSize = () => {
  // In a window 1000 high with a header of 56, a page is at least 0.8 * 1000 - 56 = 744 high. On a
  // small screen the result is false, which a style ignores.
  const { height } = useWindowDimensions();
  const headerHeight = useHeaderHeight();
  return (
    useIsLargeScreen() &&
    ({ width: POPUP_WIDTH, minHeight: 0.8 * height - headerHeight, maxWidth: '100%' } as const)
  );
};

/** Each page asks something that stands before the buttons. */
const useEnteredPage = (index: number) => {
  const pager = useRef<PlatformView>(null);
  // Starts with the first index, so the effect does nothing when the screen opens and calls
  // enterTitle only after a change of page.
  const last = useRef(index);
  useEffect(() => {
    if (last.current !== index) enterTitle(pager.current);
    last.current = index;
  }, [index]);
  return pager;
};

/** Leads through a report to the moderators, page by page. */
export function ReportContent({ route }: ScreenProps<'REPORT_CONTENT'>) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  // State keeps the params of the first render, so what is reported cannot change halfway through.
  // The context is split off because the header and the reason page take the ids alone.
  const [{ context, ...ids }] = useState(route.params);
  const [report, setReport] = useState<ReportDraft>({ areas: {} });
  const [index, setIndex] = useState(0);
  const [isSending, setSending] = useState(false);
  // Created once. The pager writes its offset into it and the footer reads it, without a render of
  // this screen for each step of the movement.
  const [offset] = useState(() => new Animated.Value(0));

  // Merges into the latest draft instead of the one from this render, so that two answers in quick
  // succession do not undo each other.
  const answer = (answers: Partial<ReportDraft>) => setReport(before => ({ ...before, ...answers }));
  // The list grows or shrinks with the chosen reason, but only behind the reason page, so the
  // current index still means the same page.
  const pages = getPages(report);
  const size = usePageSize();
  const pager = useEnteredPage(index);
  const isLast = index === pages.length - 1;

  // Leaves the screen only after success. After a failure the draft and the page stay, and the
  // user can send again.
  const send = async () => {
    setSending(true);
    try {
      await sendReport({ context, ...ids }, report);
      logEvent('REPORT', { context, reason: report.reason, subReason: report.subReason });
      Toast.success(t('client:report.sent'));
      navigation.goBack();
    } catch (error) {
      unknownError(error, 'ReportContent sendReport');
    } finally {
      setSending(false);
    }
  };
  // From index 3 the page before is 'reason', so the finer answer is dropped. From a review at
  // index 4 the step leads to 'how', whose answer is kept.
  const goBack = () => {
    // The next reason may have other details, or none.
    if (pages[index - 1] === 'reason') answer({ subReason: null });
    setIndex(index - 1);
  };

  // The key is the name and not the position: the review moves from index 3 to 4 when 'how' joins
  // the list, and it is still the same page to React.
  const drawPage = (page: (typeof pages)[number]) => {
    switch (page) {
      case 'disclaimer':
        return <ReportDisclaimer key={page} />;
      case 'areas':
        return (
          <ReportArea
            key={page}
            context={context}
            value={report.areas}
            onChange={areas => answer({ areas })}
          />
        );
      case 'reason':
        return (
          <ReportReason key={page} {...ids} value={report.reason} onChange={reason => answer({ reason })} />
        );
      case 'how':
        return (
          <ReportHow
            key={page}
            reasonId={report.reason}
            value={report.subReason}
            onChange={subReason => answer({ subReason })}
          />
        );
      case 'review':
        return <ReportReview key={page} report={report} context={context} />;
    }
  };
  return (
    <Screen style={size}>
      <ReportContextHeader {...ids} />
      <ViewPager
        ref={pager}
        selectedIndex={index}
        swipeEnabled={false}
        onOffsetChange={way => offset.setValue(way)}
        style={layout.pager}
      >
        {pages.map(drawPage)}
      </ViewPager>
      <WalkthroughFooter
        pages={pages.length}
        backDisabled={index === 0}
        nextDisabled={!checkIsAnswered(report, pages[index])}
        onBack={goBack}
        onNext={() => (isLast ? void send() : setIndex(index + 1))}
        nextButtonText={isLast ? t('client:report.walkthrough.sendReportButton') : undefined}
        loading={isSending}
        animatedScroll={offset}
      />
    </Screen>
  );
}

// Its pages lie side by side and must not make the popup wider.
const layout = StyleSheet.create({ pager: { width: 0, minWidth: '100%' } });
