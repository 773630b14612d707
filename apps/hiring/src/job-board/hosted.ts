import type { ComponentType, ReactNode } from 'react';

/** What the HR Center hands to the views that it shows of these, each by its id. */
export interface HostedViewProps {
  /** The view’s title, with the way back above it. */
  Header: ComponentType<{ titleKey: string; information?: ReactNode; actions?: ReactNode; onBack?(): void }>;
  /** What the view is about, such as a job. */
  of: string | undefined;
  /** Shows another view of the HR Center. */
  open(view: string, of?: string): unknown;
}
