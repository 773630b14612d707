import { Component, type ReactNode } from 'react';

interface RenderFailuresProps {
  onError(error: unknown): void;
  /** Shows the failure in place of what could not be drawn; `again` draws that anew. */
  fallback(error: unknown, again: () => void): ReactNode;
  /** Another value draws anew too. */
  attempt?: unknown;
  children?: ReactNode;
}

/** Catches what cannot be drawn. */
export class RenderFailureBoundary extends Component<
  RenderFailuresProps,
  { caught?: { error: unknown } }
> {
  override state: { caught?: { error: unknown } } = {};
  static getDerivedStateFromError = (error: unknown) => ({ caught: { error } });

  override componentDidCatch(error: unknown) {
    try {
      this.props.onError(error);
    } catch {
      // Reporting must not take the error view down with it.
    }
    // A report counts its error, and the view may go by that.
    this.forceUpdate();
  }

  override componentDidUpdate(before: RenderFailuresProps) {
    if (this.state.caught && before.attempt !== this.props.attempt) this.again();
  }

  override render() {
    const { caught } = this.state;
    return caught ? this.props.fallback(caught.error, this.again) : this.props.children;
  }

  private readonly again = () => this.setState({ caught: undefined });
}
