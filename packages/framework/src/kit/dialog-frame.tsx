import './dialog-frame.css';
import type { ReactNode } from 'react';
import { autoIdProps } from '../auto-id/auto-id';
import { translatedContent } from './localize';

export interface DialogFrameProps {
  /** A text key, the text itself, or other content. */
  title?: ReactNode;
  /** The buttons at the bottom. The primary button comes last. */
  actions?: ReactNode;
  children?: ReactNode;
  autoId?: string;
  testId?: string;
}

/**
 * The usual layout of a dialog: title, content and buttons. Screen readers announce the dialog with
 * its title and its texts.
 */
export function DialogFrame({ title, actions, children, autoId, testId }: DialogFrameProps) {
  const partId = (part: string) => autoIdProps(autoId && `${autoId}.${part}`);
  return (
    <div className="qel-dialog-frame" data-vndlautoid={autoId} data-testid={testId ?? autoId}>
      {title && (
        <h2 className={children ? undefined : 'qel-dialog-only-text'} {...partId('title')}>
          {translatedContent(title)}
        </h2>
      )}
      {children && (
        <div className="qel-dialog-body" data-description {...partId('content')}>
          {children}
        </div>
      )}
      {actions && <div className="qel-dialog-actions">{actions}</div>}
    </div>
  );
}
