import type { ReactNode } from 'react';
import { QuonError } from '../react/error';

const errorStyle = 'zrt-container zrt-layout-flexbox zrt-justify-center quon-layout-padding-block-10';

export interface ErrorsWrapperProps {
  /** What each request failed with, if it did: the first failure shows in place of the children. */
  errors?: readonly unknown[];
  additionalClassName?: string;
  /** Draws the failure as a card. */
  useErrorStyle?: boolean;
  children?: ReactNode;
}

export function ErrorsWrapper({ errors = [], additionalClassName = '', useErrorStyle = true, children }: ErrorsWrapperProps) {
  const failed = errors.filter((error) => error !== null && error !== undefined);
  const classes = [failed.length > 0 && useErrorStyle && errorStyle, additionalClassName].filter(Boolean).join(' ');
  return (
    <QuonError error={failed[0]} className={classes}>
      {children}
    </QuonError>
  );
}
