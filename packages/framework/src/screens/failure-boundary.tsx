import './screens.css';
import { Component, type ReactNode } from 'react';
import { Failure } from '../kit/failure';

interface FailureBoundaryProps {
  onFailure(error: unknown): void;
  /** The data that is rendered. When it changes, the children are rendered again after an error. */
  resetKey?: unknown;
  /**
   * Shown if the children can't be rendered. By default, it is an error message with a retry
   * button.
   */
  fallback?: ReactNode;
  children: ReactNode;
}

/** Catches errors while its children are rendered, so that the rest of the page still works. */
export class FailureBoundary extends Component<
  FailureBoundaryProps,
  { hasFailed: boolean; of?: unknown }
> {
  override state = { hasFailed: false, of: this.props.resetKey };
  static getDerivedStateFromError = () => ({ hasFailed: true });
  static getDerivedStateFromProps = (
    { resetKey }: FailureBoundaryProps,
    state: { of?: unknown },
  ) => (resetKey === state.of ? null : { of: resetKey, hasFailed: false });

  override componentDidCatch(error: unknown) {
    this.props.onFailure(error);
  }

  override render() {
    const {
      fallback = <ScreenFailure onRetry={() => this.setState({ hasFailed: false })} />,
      children,
    } = this.props;
    return this.state.hasFailed ? fallback : children;
  }
}

export function ScreenFailure({ error, onRetry }: { error?: unknown; onRetry(): void }) {
  return (
    <div className="qel-screen-failure">
      <Failure error={error} action={{ text: 'qel.core.label.retry', run: onRetry }} />
    </div>
  );
}
