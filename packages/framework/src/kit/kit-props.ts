import type { ReactNode } from 'react';
import { autoIdProps } from '../auto-id/auto-id';

/** The props that every component of the page kit accepts. */
export interface KitProps {
  /** The automation id, by which tests, tours and analytics find the element. */
  autoId?: string;
  className?: string;
  hidden?: boolean;
  children?: ReactNode;
}

/**
 * Returns the props of a component's outermost element. `own` is its class in the page kit's
 * styles.
 */
export const outerProps = (own: string, { autoId, className, hidden }: KitProps) => ({
  className: className ? `${own} ${className}` : own,
  hidden,
  ...autoIdProps(autoId),
});
