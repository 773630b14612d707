import type { ReactNode } from 'react';
import { autoIdProps } from '../auto-id/auto-id';

/** What every element of the page kit takes. */
export interface KitProps {
  /** For tests and automation. */
  autoId?: string;
  className?: string;
  hidden?: boolean;
  children?: ReactNode;
}

/** What the outermost element takes. `own` is the class that the kit's styles know it by. */
export const outerProps = (own: string, { autoId, className, hidden }: KitProps) => ({
  className: className ? `${own} ${className}` : own,
  hidden,
  ...autoIdProps(autoId),
});
