import { Component, type ReactNode } from 'react';

interface RenderFailuresProps {
  onError(error: unknown): void;
  /** Renders the error message that replaces the children. `again` renders the children again. */
  fallback(error: unknown, again: () => void): ReactNode;
  /** A new value also renders the children again. */
  attempt?: unknown;
  children?: ReactNode;
}

/** Catches errors while its children are rendered, and shows `fallback` instead. */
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
      // If reporting fails, the error message is still shown.
    }
    // Reporting sets the `count` of the error, and the error message may depend on it.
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
