import type { ComponentType, ReactNode } from 'react';

/** The props that the HR Center passes to each of these views. */
export interface HostedViewProps {
  /** The header of the view, with a link back above its title. */
  Header: ComponentType<{
    titleKey: string;
    information?: ReactNode;
    actions?: ReactNode;
    onBack?(): void;
  }>;
  /** The ID of what the view shows, such as a job. */
  of: string | undefined;
  /** Opens another view of the HR Center. */
  open(view: string, of?: string): unknown;
}
