import type { ReactNode } from 'react';
import { useDrawer } from '../drawers/drawers';
import { translatedContent } from './localize';
import { DrawerHeader } from './unified-header';

export interface DrawerFrameProps {
  /** A `QelUnifiedHeader` that replaces the title and the subtitle. */
  header?: ReactNode;
  /** A text key, the text itself, or other content. */
  title?: ReactNode;
  subtitle?: ReactNode;
  /** The buttons at the bottom. The primary button comes last. */
  actions?: ReactNode;
  children?: ReactNode;
}

/**
 * The usual layout of a drawer: the title with the back and close buttons, the scrollable content,
 * and the buttons at the bottom.
 */
export function DrawerFrame({ header, title, subtitle, actions, children }: DrawerFrameProps) {
  const { id, target } = useDrawer()!;
  return (
    <>
      {header ?? (
        <DrawerHeader drawerId={id} target={target}>
          <h2>{translatedContent(title)}</h2>
          {subtitle && <p>{translatedContent(subtitle)}</p>}
        </DrawerHeader>
      )}
      <div className="qel-drawer-body">{children}</div>
      {actions && <div className="qel-drawer-actions">{actions}</div>}
    </>
  );
}
