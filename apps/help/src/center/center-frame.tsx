import './center.css';
import { BackLink } from '@vandrel/framework/kit/unified-header';
import { useHelpPane } from '@vandrel/quon/help-pane';
import { HelpPaneFrame } from '@vandrel/quon/view/help-pane-frame';
import type { ReactNode } from 'react';

interface CenterFrameProps {
  title: ReactNode;
  onBack?(): void;
  autoId?: string;
  children: ReactNode;
}

/**
 * The frame of each view of the help center. The help center is either a pane beside a page, or a
 * page itself.
 */
export function CenterFrame({ title, onBack, autoId, children }: CenterFrameProps) {
  const content = (
    <div className="help-center" data-vndlautoid={autoId}>
      {children}
    </div>
  );
  if (useHelpPane()) {
    return (
      <HelpPaneFrame title={title} onBack={onBack}>
        {content}
      </HelpPaneFrame>
    );
  }
  return (
    <div className="help-center-page">
      {onBack && <BackLink text="help.back" onClick={onBack} />}
      <h1>{title}</h1>
      {content}
    </div>
  );
}
