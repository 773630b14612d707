import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import type { Load } from '@vandrel/framework/load';
import { ZrtSkeletalLoader } from '@vandrel/zarnet/react/skeletal-loader';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useState } from 'react';
import type { Key } from './texts/en';

interface LimitedLoadProps<T> {
  load: Load<T, any>;
  /** How often somebody can try again before they are told to come back later. */
  most: number;
  text: string;
  laterText: string;
  autoId?: string;
  children(value: Exclude<T, undefined>): ReactNode;
}

/** What a screen loads. Where it fails again and again, it is no use to press once more. */
export const LimitedLoad = observer(function LimitedLoad<T>({ load, most, text, laterText, autoId, children }: LimitedLoadProps<T>) {
  const [retries, setRetries] = useState(0);
  const retry = () => {
    setRetries(retries + 1);
    void load.again();
  };
  if (load.state === 'failed') {
    const canRetry = retries < most;
    const label: Key = 'health.errorState.retryLabel';
    return (
      <QelAlert status="ERROR" text={canRetry ? text : laterText} autoId={autoId}>
        {canRetry && <QelButton kind="tertiary" text={label} autoId={autoId && `${autoId}.retryButton`} onClick={retry} />}
      </QelAlert>
    );
  }
  if (load.value !== undefined) return children(load.value as Exclude<T, undefined>);
  return (
    <div aria-busy="true">
      <ZrtSkeletalLoader />
    </div>
  );
}) as <T>(props: LimitedLoadProps<T>) => ReactNode;
