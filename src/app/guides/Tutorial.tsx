/*
 * Shows one guide as pages to swipe or step through, and records whether it was read to the end.
 * The page number is the shared state: the pager and the footer's buttons both set it, and it
 * decides when useCompletion counts the guide as finished. The scroll offset goes separately
 * through an Animated.Value to the steps and the footer, so that dragging needs no new render.
 */
import { useEffect, useRef, useState } from 'react';
import { Animated, StyleSheet } from 'react-native';
import { logEvent } from '../../core/analytics';
import { catchUnknownError } from '../../core/errors';
import { useNavigation } from '../../core/navigation';
import type { ScreenProps } from '../../core/routes';
import { useTranslation } from '../../i18n';
import { stripHtmlAndUnescape } from '../../messaging/text/escaping';
import { say } from '../../platform/say';
import { DataHandlerView } from '../../ui/data-handler';
import { Screen, ViewPager, WalkthroughFooter } from '../../ui/kit';
import { useHeaderTitleOptions } from '../navigation/headerOptions';
import { useTutorialByKey } from './accessors';
import { finishGuide, useUserGuides } from './completion';
import type { GuideKey } from './keys';
import type { Guide, GuideStep } from './registry';
import { TutorialStep } from './TutorialStep';

/** A guide counts as finished once its last page has been shown, and as given up when it is left before. */
const useCompletion = (guide: GuideKey, isLastPage: boolean) => {
  const navigation = useNavigation();
  const [guides, { loading }, ref] = useUserGuides();
  const isComplete = useRef(false);

  useEffect(() => {
    // Until loading ends, guides can't tell whether this one was finished before. The ref is set
    // ahead of the rest because storing the time changes guides and runs this effect again, which
    // would log the event twice. A guide read a second time is logged but not stored again.
    if (!isLastPage || loading || isComplete.current) return;
    isComplete.current = true;
    logEvent('GUIDE_COMPLETED', { guide });
    if (ref && !guides?.[guide]) finishGuide(ref, guide).catch(catchUnknownError('Tutorial finishGuide'));
  }, [isLastPage, loading, guides, guide, ref]);

  useEffect(
    () =>
      navigation.addListener('beforeRemove', () => {
        if (!isComplete.current) logEvent('GUIDE_ABANDONED', { guide });
      }),
    [navigation, guide],
  );
};

/** The focus stays on the button that leads on. */
const tellPage = ({ title, text }: GuideStep) =>
  say(typeof text === 'string' ? `${title}. ${stripHtmlAndUnescape(text)}` : title);

export function Tutorial({ route: { params } }: ScreenProps<'TUTORIAL'>) {
  // Keeps the id with which the screen was opened, even if the route's params change later.
  const [id] = useState(params.id);
  const guide = useTutorialByKey(id);
  return guide ? (
    <GuidePages guide={guide} />
  ) : (
    <Screen>
      <DataHandlerView />
    </Screen>
  );
}

function GuidePages({ guide }: { guide: Guide }) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const [page, setPage] = useState(0);
  const [animatedScroll] = useState(() => new Animated.Value(0));
  const isLastPage = page >= guide.steps.length - 1;
  useHeaderTitleOptions(guide.title);
  // Takes the key and not the guide, which is built anew at each render and would rerun the
  // effects every time.
  useCompletion(guide.key, isLastPage);
  // For the footer's buttons only: a swipe goes straight to setPage, so the new page is not
  // announced.
  const goTo = (index: number) => {
    const step = guide.steps[index];
    if (step) tellPage(step);
    setPage(index);
  };
  return (
    <Screen>
      <ViewPager
        selectedIndex={page}
        onSelect={setPage}
        onOffsetChange={offset => animatedScroll.setValue(offset)}
        style={layout.pager}
      >
        {guide.steps.map((step, index) => (
          <TutorialStep key={index} step={step} index={index} animatedScroll={animatedScroll} />
        ))}
      </ViewPager>
      <WalkthroughFooter
        pages={guide.steps.length}
        animatedScroll={animatedScroll}
        backDisabled={page === 0}
        onBack={() => goTo(Math.max(page - 1, 0))}
        onNext={() => (isLastPage ? navigation.goBack() : goTo(page + 1))}
        {...(isLastPage && { nextButtonText: t('client:welcome.endTutorial'), nextButtonStatus: 'success' })}
      />
    </Screen>
  );
}

const layout = StyleSheet.create({ pager: { flex: 1 } });
