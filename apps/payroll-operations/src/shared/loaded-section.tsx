import './loaded-section.css';
import { useBroadcast } from '@vandrel/framework/eventing';
import type { Load } from '@vandrel/framework/load';
import { QuonError } from '@vandrel/quon/react/error';
import { QuonRetryBehavior } from '@vandrel/quon/react/retry-behavior';
import { ZrtBusyIndicator } from '@vandrel/zarnet/react/busy-indicator';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { Observer } from 'mobx-react-lite';
import { type ReactNode, useRef } from 'react';

const mostRetries = 3;

export interface LoadedSectionProps<T> {
  load: Load<T, any>;
  testId: string;
  className?: string;
  /** `busy` and `done` are said to a screen reader. `later` shows when no retry is left. */
  texts: Readonly<Record<'busy' | 'done' | 'failed' | 'later' | 'retry', ReactNode>>;
  /** In the shape of what comes. */
  skeleton: ReactNode;
  children(value: Exclude<T, undefined>): ReactNode;
}

/** A part of a screen that loads by itself, and that can fail without the others. */
export function LoadedSection<T>({ load, testId, className = '', texts, skeleton, children }: LoadedSectionProps<T>) {
  // Nothing could load while nobody was signed in.
  useBroadcast('VANDREL_SESSION_RENEWED', () => void (load.state === 'failed' && load.again()));
  const place = useRef<HTMLElementTagNameMap['quon-error']>(null);
  const retry = async () => {
    await load.again();
    // The button that was pressed has gone, and the focus with it.
    if (document.activeElement === document.body) place.current?.focus({ preventScroll: true });
  };
  const draw = () => {
    const { state, value, error } = load;
    const isBusy = state === 'loading' && value === undefined;
    return (
      <QuonError
        ref={place}
        tabIndex={-1}
        className={`loaded-section ${className}`}
        data-variant="minimal"
        error={state === 'failed' ? (error ?? true) : undefined}
      >
        <div slot="caption">{texts.failed}</div>
        <span slot="unavailable">{texts.later}</span>
        <ZrtButton slot="retry" data-variant="secondary" data-testid={`${testId}.retryButton`}>
          <QuonRetryBehavior limit={mostRetries} onQuonEventRetry={() => void retry()}>
            {texts.retry}
          </QuonRetryBehavior>
        </ZrtButton>
        <ZrtBusyIndicator busy={isBusy} data-testid={`${testId}.busy`}>
          <span slot="busy">{texts.busy}</span>
          <span slot="done">{texts.done}</span>
          <div slot="indicator">{skeleton}</div>
        </ZrtBusyIndicator>
        {value !== undefined && children(value as Exclude<T, undefined>)}
      </QuonError>
    );
  };
  return <Observer>{draw}</Observer>;
}
