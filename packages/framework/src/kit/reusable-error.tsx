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
  /** Under this name `ErrorHandler` knows it. */
  id: string;
  /** The screen's own load. Without it there is no other try, and what stands inside stays in sight. */
  onRetry?(): unknown;
}

/** Shows what failed in place of what it wraps. That is hidden, not gone: nobody types anything twice. */
export const QelReusableError = observer(function QelReusableError({ id, onRetry, children, ...rest }: QelReusableErrorProps) {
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
    // Until the element has drawn itself, nothing in it can take the focus.
    void failure.current?.updateComplete.then(() => {
      // What stands above a long form is not seen by whoever has pressed a button at its foot.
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

/** A failure that the screen itself words and places. */
export function QelReusableErrorInline({ id, header, text, onRetry, ...rest }: QelReusableErrorInlineProps) {
  const action = onRetry && { text: 'qel.core.label.retry', run: onRetry };
  return (
    <div id={id} {...outerProps('qel-reusable-error', rest)}>
      <Failure header={header} text={text} action={action} />
    </div>
  );
}
