import { ZrtSkeletalLoader } from '@vandrel/zarnet/react/skeletal-loader';
import { Observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import type { Load } from '../load/load';
import type { KitProps } from './kit-props';
import { QelReusableError } from './reusable-error';

export interface QelLoadProps<T> extends Omit<KitProps, 'children'> {
  load: Load<T, any>;
  /** Draws what has come. */
  children(value: T): ReactNode;
}

/** What a screen loads. Until it is there, that it is on its way; and what has gone wrong, with another try. */
export function QelLoad<T>({ load, children, ...outer }: QelLoadProps<T>) {
  return (
    <QelReusableError {...outer} id={load.display} onRetry={load.again}>
      <Observer>{() => <>{load.value === undefined ? <ZrtSkeletalLoader /> : children(load.value)}</>}</Observer>
    </QelReusableError>
  );
}
