import type { ReactNode } from 'react';
import { useDrawer } from '../drawers/drawers';
import { translatedContent } from './localize';
import { DrawerHeader } from './unified-header';

export interface DrawerFrameProps {
  /** A `QelUnifiedHeader` in place of the title and what stands below it. */
  header?: ReactNode;
  /** Keys, ready texts, or other content. */
  title?: ReactNode;
  subtitle?: ReactNode;
  /** At the foot: the quiet ones first, the primary one last. */
  actions?: ReactNode;
  children?: ReactNode;
}

/** The usual drawer: its title with the ways out, what scrolls, and the actions. */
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
