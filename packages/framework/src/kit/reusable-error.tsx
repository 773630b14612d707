import './reusable-error.css';
import { rememberFocus } from '@vandrel/zarnet/component-utils';
import { observer } from 'mobx-react-lite';
import { useLayoutEffect, useRef, useState } from 'react';
import { DisplayArea } from '../error-displays/displays';
import { ErrorHandler } from '../error-displays/error-displays';
import { inject } from '../injector/injector';
import { Failure } from './failure';
import { type KitProps, outerProps } from './kit-props';

export interface QelReusableErrorProps extends KitProps {
  /** Identifies this component for `ErrorHandler`. */
  id: string;
  /**
   * Loads the content again. Without it, there is no retry button, and the children stay visible.
   */
  onRetry?(): unknown;
}

/**
 * Shows an error in place of its children. The children are only hidden, so user input isn't lost.
 */
export const QelReusableError = observer(function QelReusableError({
  id,
  onRetry,
  children,
  ...rest
}: QelReusableErrorProps) {
  const [display] = useState(() => new DisplayArea<unknown>());
  const { displays } = inject(ErrorHandler);
  useLayoutEffect(() => displays.attach(id, display), [displays, id, display]);

  const failure = useRef<HTMLElementTagNameMap['zrt-notification']>(null);
  const content = useRef<HTMLDivElement>(null);
  const giveFocusBack = useRef(() => {});
  const error = display.content;
  useLayoutEffect(() => {
    if (error === undefined) return;
    giveFocusBack.current = rememberFocus();
    const isCovered = content.current?.hidden;
    const hadFocus = content.current?.contains(document.activeElement);
    // Nothing in the element can take the focus until it has rendered itself.
    void failure.current?.updateComplete.then(() => {
      // The user may have clicked a button at the bottom of a long form, and would not see the
      // error above it.
      if (!isCovered) failure.current?.scrollIntoView({ block: 'nearest' });
      else if (hadFocus) failure.current?.querySelector('zrt-button')?.focus();
    });
  }, [error]);

  const retry = () => {
    display.show(undefined);
    giveFocusBack.current();
    return onRetry?.();
  };
  return (
    <div {...outerProps('qel-reusable-error', rest)}>
      {error !== undefined && (
        <Failure
          ref={failure}
          text={typeof error === 'string' ? error : undefined}
          error={error}
          action={onRetry && { text: 'qel.core.label.retry', run: retry }}
        />
      )}
      <div ref={content} hidden={error !== undefined && onRetry !== undefined}>
        {children}
      </div>
    </div>
  );
});

export interface QelReusableErrorInlineProps extends Omit<KitProps, 'children'> {
  id?: string;
  header: string;
  text: string;
  onRetry?(): unknown;
}

/** An error message whose text and place are chosen by the screen itself. */
export function QelReusableErrorInline({
  id,
  header,
  text,
  onRetry,
  ...rest
}: QelReusableErrorInlineProps) {
  const action = onRetry && { text: 'qel.core.label.retry', run: onRetry };
  return (
    <div id={id} {...outerProps('qel-reusable-error', rest)}>
      <Failure header={header} text={text} action={action} />
    </div>
  );
}
