import './loaded-section.css';
import { useBroadcast } from '@vandrel/framework/eventing';
import type { Load } from '@vandrel/framework/load';
import { useOwnText } from '@vandrel/framework/texts';
import { QuonError } from '@vandrel/quon/react/error';
import { QuonRetryBehavior } from '@vandrel/quon/react/retry-behavior';
import { ZrtBusyIndicator } from '@vandrel/zarnet/react/busy-indicator';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtSkeletalLoader } from '@vandrel/zarnet/react/skeletal-loader';
import { Observer } from 'mobx-react-lite';
import { type ReactNode, useRef } from 'react';

export interface LoadedSectionProps<T> {
  load: Load<T, any>;
  testId: string;
  className?: string;
  /** `busy` and `done` are said to a screen reader. `later` shows when no retry is left. */
  texts: Readonly<Record<'busy' | 'done' | 'failed' | 'later', ReactNode>>;
  /** In the shape of what comes. */
  skeleton?: ReactNode;
  /** Where it is the screen's main part and not one of several. */
  isMain?: boolean;
  /** How often somebody can try again before they are told to come back later. */
  mostRetries?: number;
  children(value: Exclude<T, undefined>): ReactNode;
}

/** A part of a screen that loads by itself, and that can fail without the others. */
export function LoadedSection<T>(props: LoadedSectionProps<T>) {
  const { load, testId, className = '', texts, skeleton = <ZrtSkeletalLoader />, isMain, mostRetries = 3, children } = props;
  const own = useOwnText();
  // Nothing could load while nobody was signed in.
  useBroadcast('VANDREL_SESSION_RENEWED', () => void (load.state === 'failed' && load.again()));
  const place = useRef<HTMLDivElement>(null);
  const retry = async () => {
    await load.again();
    // The button that was pressed has gone, and the focus with it.
    if (document.activeElement === document.body) place.current?.focus({ preventScroll: true });
  };
  const draw = () => {
    const { state, value, error } = load;
    const isBusy = state === 'loading' && value === undefined;
    return (
      // Not the error's own element: what stands in one that only takes the focus from here can't be reached with the Tab key.
      <div ref={place} tabIndex={-1} className={`loaded-section ${className}`}>
        <QuonError data-variant={isMain ? 'message' : 'minimal'} error={state === 'failed' ? (error ?? true) : undefined}>
          <div slot="caption">{texts.failed}</div>
          <span slot="unavailable">{texts.later}</span>
          {/* It counts from the last time that it worked. */}
          {state !== 'loaded' && (
            <ZrtButton slot="retry" data-variant="secondary" data-testid={`${testId}.retryButton`}>
              <QuonRetryBehavior limit={mostRetries} onQuonEventRetry={() => void retry()}>
                {own('qel.core.label.retry')}
              </QuonRetryBehavior>
            </ZrtButton>
          )}
          <ZrtBusyIndicator busy={isBusy} data-testid={`${testId}.busy`}>
            <span slot="busy">{texts.busy}</span>
            <span slot="done">{texts.done}</span>
            <div slot="indicator">{skeleton}</div>
          </ZrtBusyIndicator>
          {value !== undefined && children(value as Exclude<T, undefined>)}
        </QuonError>
      </div>
    );
  };
  return <Observer>{draw}</Observer>;
}
