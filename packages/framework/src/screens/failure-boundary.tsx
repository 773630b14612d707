import './screens.css';
import { Component, type ReactNode } from 'react';
import { Failure } from '../kit/failure';

interface FailureBoundaryProps {
  onFailure(error: unknown): void;
  /** What the view is drawn from: with another one it is tried again. */
  resetKey?: unknown;
  /** What stands in place of the view; left out, the failure with another try. */
  fallback?: ReactNode;
  children: ReactNode;
}

/** Keeps a view that cannot be drawn from taking the page down with it. */
export class FailureBoundary extends Component<FailureBoundaryProps, { hasFailed: boolean; of?: unknown }> {
  override state = { hasFailed: false, of: this.props.resetKey };
  static getDerivedStateFromError = () => ({ hasFailed: true });
  static getDerivedStateFromProps = ({ resetKey }: FailureBoundaryProps, state: { of?: unknown }) =>
    resetKey === state.of ? null : { of: resetKey, hasFailed: false };

  override componentDidCatch(error: unknown) {
    this.props.onFailure(error);
  }

  override render() {
    const { fallback = <ScreenFailure onRetry={() => this.setState({ hasFailed: false })} />, children } = this.props;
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
