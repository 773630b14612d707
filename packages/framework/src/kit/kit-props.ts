import type { ReactNode } from 'react';

/** What every element of the page kit takes. */
export interface KitProps {
  /** For tests and automation. */
  autoId?: string;
  className?: string;
  hidden?: boolean;
  children?: ReactNode;
}

/** The same for the outermost element that is drawn, behind a class of its own. */
export const outerProps = (own: string, { autoId, className, hidden }: KitProps) => ({
  className: className ? `${own} ${className}` : own,
  hidden,
  'data-vndlautoid': autoId,
});
