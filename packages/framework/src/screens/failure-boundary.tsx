import './screens.css';
import { Component, type ReactNode } from 'react';
import { Failure } from '../kit/failure';

interface FailureBoundaryProps {
  onFailure(error: unknown): void;
  /** What stands in place of the view; left out, the failure with another try. */
  fallback?: ReactNode;
  children: ReactNode;
}

/** Keeps a view that cannot be drawn from taking the page down with it. */
export class FailureBoundary extends Component<FailureBoundaryProps, { hasFailed: boolean }> {
  override state = { hasFailed: false };
  static getDerivedStateFromError = () => ({ hasFailed: true });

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
