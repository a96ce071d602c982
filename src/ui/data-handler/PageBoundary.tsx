import { type ReactNode, useLayoutEffect } from 'react';
import { FAILED_PAGES, useSyncData } from '../../core/syncData';
import { t } from '../../i18n';
import { Boundary } from '../kit/Boundary';
import { FailedScreen } from './pages';

function FailedPage({ tryAgain }: { tryAgain: () => void }) {
  const [, setFailedPages] = useSyncData(FAILED_PAGES, 0);
  useLayoutEffect(() => {
    setFailedPages(count => count + 1);
    return () => setFailedPages(count => count - 1);
  }, [setFailedPages]);
  return <FailedScreen error={t('client:template.errors.page')} isLoading={false} refetch={tryAgain} />;
}

interface Props {
  /** What the page is about: with another one it is drawn again. */
  of?: unknown;
  children: ReactNode;
}

/** A page that cannot be drawn says so, and the rest of the app goes on. */
export const PageBoundary = ({ of, children }: Props) => (
  <Boundary of={of} context="drawing a page" instead={tryAgain => <FailedPage tryAgain={tryAgain} />}>
    {children}
  </Boundary>
);
