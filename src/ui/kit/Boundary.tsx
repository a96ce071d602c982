import { Component, type ReactNode } from 'react';
import { internalError } from '../../core/errors';
import { useTranslation } from '../../i18n';
import { Text } from './Text';

interface Props {
  /** What is drawn: with another one it is tried again. */
  of?: unknown;
  /** Names the failure in the log. */
  context: string;
  /** Stands in its place. */
  instead: (tryAgain: () => void) => ReactNode;
  children: ReactNode;
}

/** One record that cannot be drawn would take the whole app down. With this it takes only what stands inside. */
export class Boundary extends Component<Props, { hasFailed: boolean }> {
  static getDerivedStateFromError = () => ({ hasFailed: true });
  override state = { hasFailed: false };
  tryAgain = () => this.setState({ hasFailed: false });

  override componentDidCatch(error: unknown) {
    internalError(error, this.props.context);
  }

  override componentDidUpdate({ of }: Props) {
    if (this.state.hasFailed && of !== this.props.of) this.tryAgain();
  }

  override render() {
    return this.state.hasFailed ? this.props.instead(this.tryAgain) : this.props.children;
  }
}

function MissingRow() {
  const { t } = useTranslation();
  return (
    <Text category="c1" appearance="hint" italic mh={16} mv={8}>
      {t('client:template.errors.row')}
    </Text>
  );
}

/** Keeps the other rows of a list. */
export const guardRow = (of: unknown, row: ReactNode) => (
  <Boundary of={of} context="drawing a row" instead={() => <MissingRow />}>
    {row}
  </Boundary>
);
