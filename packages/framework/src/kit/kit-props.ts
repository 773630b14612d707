import type { ReactNode } from 'react';

/** What every element of the page kit takes. */
export interface KitProps {
  /** For tests and automation. */
  autoId?: string;
  className?: string;
  hidden?: boolean;
  children?: ReactNode;
}

/** Under both names, by which the firm’s tests, tours and statistics find a part. */
export const idProps = (id: string | undefined) => ({ 'data-vndlautoid': id, 'data-testid': id });

/** What the outermost element takes. `own` is the class that the kit's styles know it by. */
export const outerProps = (own: string, { autoId, className, hidden }: KitProps) => ({
  className: className ? `${own} ${className}` : own,
  hidden,
  ...idProps(autoId),
});
