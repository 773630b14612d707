import type { ReactNode } from 'react';
import { QuonError } from '../react/error';

const errorStyle =
  'zrt-container zrt-layout-flexbox zrt-justify-center quon-layout-padding-block-10';

export interface ErrorsWrapperProps {
  /** The error of each request, if it failed. The first error replaces the children. */
  errors?: readonly unknown[];
  additionalClassName?: string;
  /** Shows the error as a card. */
  useErrorStyle?: boolean;
  children?: ReactNode;
}

export function ErrorsWrapper({
  errors = [],
  additionalClassName = '',
  useErrorStyle = true,
  children,
}: ErrorsWrapperProps) {
  const firstError = errors.find((error) => error !== null && error !== undefined);
  const isCard = firstError !== undefined && useErrorStyle;
  const classes = [isCard && errorStyle, additionalClassName].filter(Boolean).join(' ');
  return (
    <QuonError error={firstError} className={classes}>
      {children}
    </QuonError>
  );
}
