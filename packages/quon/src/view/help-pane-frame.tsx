import './help-pane-frame.css';
import { IconButton } from '@vandrel/framework/kit/icon-button';
import { useOwnText } from '@vandrel/framework/texts';
import type { ReactNode } from 'react';
import { useHelpPane } from '../help-pane/help-pane';

export interface HelpPaneHeaderProps {
  title: ReactNode;
  /** Buttons between the title and the close button. */
  actions?: ReactNode;
  /**
   * For panes with several views: goes back to the previous view. Leave it out for the first view.
   */
  onBack?(): void;
}

export function HelpPaneHeader({ title, actions, onBack }: HelpPaneHeaderProps) {
  const text = useOwnText();
  const pane = useHelpPane();
  const back = onBack ?? (pane?.hasWayBack ? pane.back : undefined);
  return (
    <div className="help-pane-header">
      {back && (
        <IconButton
          icon="arrow-line-left"
          label={text('qel.core.label.back')}
          onClick={() => back()}
        />
      )}
      <h2>{title}</h2>
      {actions}
      {pane && (
        <IconButton
          icon="cross-close"
          label={text('qel.core.label.close')}
          onClick={() => pane.close('X')}
        />
      )}
    </div>
  );
}

export interface HelpPaneFrameProps extends HelpPaneHeaderProps {
  /** Content that stays at the bottom while the rest scrolls, such as an input field. */
  foot?: ReactNode;
  children?: ReactNode;
}

/** The usual layout of a help pane: a header, scrolling content, and a fixed part at the bottom. */
export function HelpPaneFrame({ foot, children, ...header }: HelpPaneFrameProps) {
  return (
    <div className="help-pane">
      <HelpPaneHeader {...header} />
      <div className="help-pane-body">{children}</div>
      {foot && <div className="help-pane-foot">{foot}</div>}
    </div>
  );
}
