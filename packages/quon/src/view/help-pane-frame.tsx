import './help-pane-frame.css';
import { IconButton } from '@vandrel/framework/kit/icon-button';
import { useOwnText } from '@vandrel/framework/texts';
import type { ReactNode } from 'react';
import { useHelpPane } from '../help-pane/help-pane';

export interface HelpPaneHeaderProps {
  title: ReactNode;
  /** Beside the title, before the cross. */
  actions?: ReactNode;
  /** For a pane with several views: from all but its first one back to the one before. */
  onBack?(): void;
}

/** Names a pane, and has the ways out: back to the pane below, if there is one, and out of help. */
export function HelpPaneHeader({ title, actions, onBack }: HelpPaneHeaderProps) {
  const own = useOwnText();
  const pane = useHelpPane();
  const back = onBack ?? (pane?.hasWayBack ? pane.back : undefined);
  return (
    <div className="help-pane-header">
      {back && <IconButton icon="arrow-line-left" label={own('qel.core.label.back')} onClick={() => back()} />}
      <h2>{title}</h2>
      {actions}
      {pane && <IconButton icon="cross-close" label={own('qel.core.label.close')} onClick={() => pane.close('X')} />}
    </div>
  );
}

export interface HelpPaneFrameProps extends HelpPaneHeaderProps {
  /** Stays at the foot while the content scrolls, such as the field that one writes in. */
  foot?: ReactNode;
  children?: ReactNode;
}

/** The usual pane of help: its title with the ways out, what scrolls, and what stays at the foot. */
export function HelpPaneFrame({ foot, children, ...header }: HelpPaneFrameProps) {
  return (
    <div className="help-pane">
      <HelpPaneHeader {...header} />
      <div className="help-pane-body">{children}</div>
      {foot && <div className="help-pane-foot">{foot}</div>}
    </div>
  );
}
