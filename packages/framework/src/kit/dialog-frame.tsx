import './dialog-frame.css';
import type { ReactNode } from 'react';
import { autoIdProps } from '../auto-id/auto-id';
import { translatedContent } from './localize';

export interface DialogFrameProps {
  /** A key, a ready text, or other content. */
  title?: ReactNode;
  /** At the foot: the quiet ones first, the primary one last. */
  actions?: ReactNode;
  children?: ReactNode;
  autoId?: string;
  testId?: string;
}

/** The usual dialog: its title, what it is about, and the actions. The title names it, and its texts are read with that. */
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
