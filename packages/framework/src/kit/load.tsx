import './load.css';
import { ZrtSkeletalLoader } from '@vandrel/zarnet/react/skeletal-loader';
import { Observer } from 'mobx-react-lite';
import { type ReactNode, useRef, useState } from 'react';
import { autoIdProps } from '../auto-id/auto-id';
import type { Load } from '../load/load';
import { FailureBoundary } from '../screens/failure-boundary';
import { useOwnText } from '../texts/texts';
import { Tracker } from '../tracking/tracking';
import { RetryContext } from './failed-rows';
import { Failure } from './failure';
import { type KitProps, outerProps } from './kit-props';

export interface QelLoadProps<T> extends Omit<KitProps, 'children'> {
  load: Load<T, any>;
  /** What to say of a failure, as keys or ready texts. Without a text the service speaks for itself. */
  header?: string;
  text?: string;
  /** In the shape of what comes, such as a `QelSkeleton`. Null: something else on the page says that it is on its way. */
  skeleton?: ReactNode;
  /** For tests and automation: what ".loading", ".error" and ".error.retry" stand behind. Left out, its own id, and the last is ".retryButton". */
  partsId?: string;
  /** After so many more tries people are told to come back later. Left out, they may try as often as they like. */
  maxRetries?: number;
  /** Draws what has come; where there is nothing, nothing. */
  children(value: Exclude<T, undefined>): ReactNode;
}

/**
 * What a screen loads. Until it is there, that it is on its way; and what has gone wrong, with another try, above what was there before.
 * A record that cannot be drawn takes nothing else down with it.
 */
export function QelLoad<T>({
  load,
  header = 'qel.core.error.notLoaded',
  text,
  skeleton,
  maxRetries,
  partsId,
  children,
  ...outer
}: QelLoadProps<T>) {
  const own = useOwnText();
  const place = useRef<HTMLDivElement>(null);
  const [tried, setTried] = useState(0);
  const retry = async () => {
    // The button that was pressed goes.
    if (place.current?.matches(':focus-within')) place.current.focus({ preventScroll: true });
    setTried(tried + 1);
    await load.again();
    if (load.state === 'loaded') setTried(0);
  };
  const id = partsId ?? outer.autoId;
  const idOf = (part: string) => id && `${id}.${part}`;
  const usual = skeleton === null ? null : <ZrtSkeletalLoader {...autoIdProps(idOf('loading'))} />;
  const waiting = skeleton ? (
    <>
      <span className="sr-only" {...autoIdProps(idOf('loading'))}>
        {own('qel.core.loading')}
      </span>
      {skeleton}
    </>
  ) : (
    usual
  );
  const failure = (error?: unknown, said: { header: string; text?: string } = { header, text }) =>
    maxRetries !== undefined && tried >= maxRetries ? (
      <Failure header={said.header} text="qel.core.error.later" autoId={idOf('error')} />
    ) : (
      <Failure
        {...said}
        error={error}
        autoId={idOf('error')}
        action={{ text: 'qel.core.label.retry', autoId: partsId ? undefined : idOf('retryButton'), run: retry }}
      />
    );
  const draw = () => {
    const { state, value, error } = load;
    if (value === undefined) return state === 'failed' ? failure(error) : state === 'loading' && waiting;
    return (
      <>
        {state === 'failed' && <div className="qel-load-old">{failure(error, { header: 'qel.core.error.notRefreshed' })}</div>}
        <FailureBoundary resetKey={value} onFailure={Tracker.errors.log} fallback={failure()}>
          <RetryContext value={retry}>
            <Observer>{() => children(value as Exclude<T, undefined>)}</Observer>
          </RetryContext>
        </FailureBoundary>
      </>
    );
  };
  return (
    <div ref={place} tabIndex={-1} {...outerProps('qel-load', outer)}>
      <Observer>{draw}</Observer>
    </div>
  );
}
