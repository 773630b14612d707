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
import { Failure, type FailureProps } from './failure';
import { type KitProps, outerProps } from './kit-props';

export interface QelLoadProps<T> extends Omit<KitProps, 'children'> {
  load: Load<T, any>;
  /**
   * The title of the error message. A text key, or the text itself, as is `text`. Without `text`,
   * the message comes from the service.
   */
  header?: string;
  text?: string;
  /**
   * Shown while loading, with the layout of the content, such as a `QelSkeleton`. Use null if the
   * page already shows that it is loading.
   */
  skeleton?: ReactNode;
  /**
   * The beginning of the parts' automation ids, to which ".loading", ".error" and ".error.retry"
   * are added. By default, `autoId` is used, and the button's id ends in ".retryButton".
   */
  partsId?: string;
  /**
   * After this many failed retries, users are told to come back later. By default, there is no
   * limit.
   */
  maxRetries?: number;
  /** Renders the loaded value. It isn't called if there is none. */
  children(value: Exclude<T, undefined>): ReactNode;
}

/**
 * Shows the value of a `Load`. Until it is loaded, a placeholder is shown. After an error, a
 * message with a retry button appears above the earlier value. A value that can't be rendered
 * doesn't affect the rest of the screen.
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
  const element = useRef<HTMLDivElement>(null);
  const [tried, setTried] = useState(0);
  const retry = async () => {
    // The retry button disappears, so the focus moves here.
    if (element.current?.matches(':focus-within')) element.current.focus({ preventScroll: true });
    setTried(tried + 1);
    await load.reload();
    if (load.state === 'loaded') setTried(0);
  };
  const id = partsId ?? outer.autoId;
  const idOf = (part: string) => id && `${id}.${part}`;
  const renderLoading = () => {
    if (skeleton === null) return null;
    if (!skeleton) return <ZrtSkeletalLoader {...autoIdProps(idOf('loading'))} />;
    return (
      <>
        <span className="sr-only" {...autoIdProps(idOf('loading'))}>
          {own('qel.core.loading')}
        </span>
        {skeleton}
      </>
    );
  };
  const hasTriedEnough = maxRetries !== undefined && tried >= maxRetries;
  const renderFailure = (failure: Pick<FailureProps, 'header' | 'text' | 'error'>) =>
    hasTriedEnough ? (
      <Failure header={failure.header} text="qel.core.error.later" autoId={idOf('error')} />
    ) : (
      <Failure
        {...failure}
        autoId={idOf('error')}
        action={{
          text: 'qel.core.label.retry',
          autoId: partsId ? undefined : idOf('retryButton'),
          run: retry,
        }}
      />
    );
  const renderContent = () => {
    const { state, value, error } = load;
    if (value === undefined) {
      if (state === 'failed') return renderFailure({ header, text, error });
      return state === 'loading' && renderLoading();
    }
    return (
      <>
        {state === 'failed' && (
          <div className="qel-load-old">
            {renderFailure({ header: 'qel.core.error.notRefreshed', error })}
          </div>
        )}
        <FailureBoundary
          resetKey={value}
          onFailure={Tracker.errors.log}
          fallback={renderFailure({ header, text })}
        >
          <RetryContext value={retry}>
            <Observer>{() => children(value as Exclude<T, undefined>)}</Observer>
          </RetryContext>
        </FailureBoundary>
      </>
    );
  };
  return (
    <div ref={element} tabIndex={-1} {...outerProps('qel-load', outer)}>
      <Observer>{renderContent}</Observer>
    </div>
  );
}
