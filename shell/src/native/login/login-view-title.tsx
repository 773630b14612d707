import type { ReactNode } from 'react';

/** As the `ref` of what is to have it. */
export const takeFocus = (element: HTMLElement | null) => element?.focus();

/** With each face that takes the place of another, what had the focus is gone. */
export const LoginViewTitle = ({ children }: { children: ReactNode }) => (
  <h1 tabIndex={-1} ref={takeFocus}>
    {children}
  </h1>
);
