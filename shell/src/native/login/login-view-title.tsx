import type { ReactNode } from 'react';

/** Use it as the `ref` of the element that should get the focus. */
export const takeFocus = (element: HTMLElement | null) => element?.focus();

/**
 * A title that takes the focus when it appears. Each view of the sign-in replaces the previous one,
 * which had the focus.
 */
export const LoginViewTitle = ({ children }: { children: ReactNode }) => (
  <h1 tabIndex={-1} ref={takeFocus}>
    {children}
  </h1>
);
