import { Component, type ReactNode } from 'react';
import { internalError } from '../../core/errors';
import { HAS_FAILED_PAGE, setSyncData } from '../../core/syncData';
import { t } from '../../i18n';
import { ErrorPage } from './pages';

interface Props {
  /** What the page is about: with another one it is drawn again. */
  of?: unknown;
  children: ReactNode;
}

/** One record that cannot be drawn would take the whole app down. With this its page says so, and the rest goes on. */
export class PageBoundary extends Component<Props, { hasFailed: boolean }> {
  static getDerivedStateFromError = () => ({ hasFailed: true });
  override state = { hasFailed: false };
  tryAgain = () => this.setState({ hasFailed: false });

  override componentDidCatch(error: unknown) {
    setSyncData(HAS_FAILED_PAGE, true);
    internalError(error, 'drawing a page');
  }

  override componentDidUpdate({ of }: Props) {
    if (this.state.hasFailed && of !== this.props.of) this.tryAgain();
  }

  override render() {
    if (!this.state.hasFailed) return this.props.children;
    return (
      <ErrorPage
        texts={{}}
        error={t('client:template.errors.page')}
        isLoading={false}
        refetch={this.tryAgain}
      />
    );
  }
}
