import './load.css';
import { ZrtSkeletalLoader } from '@vandrel/zarnet/react/skeletal-loader';
import { Observer } from 'mobx-react-lite';
import { type ReactNode, useRef } from 'react';
import type { Load } from '../load/load';
import { Failure } from './failure';
import { type KitProps, outerProps } from './kit-props';

export interface QelLoadProps<T> extends Omit<KitProps, 'children'> {
  load: Load<T, any>;
  /** What to say of a failure, as keys or ready texts. Without them the service speaks for itself. */
  header?: string;
  text?: string;
  /** Draws what has come; where there is nothing, nothing. */
  children(value: Exclude<T, undefined>): ReactNode;
}

/** What a screen loads. Until it is there, that it is on its way; and what has gone wrong, with another try. */
export function QelLoad<T>({ load, header, text, children, ...outer }: QelLoadProps<T>) {
  const place = useRef<HTMLDivElement>(null);
  const retry = () => {
    // The button that was pressed goes.
    if (place.current?.matches(':focus-within')) place.current.focus({ preventScroll: true });
    return load.again();
  };
  const draw = () => {
    const { state, value, error } = load;
    if (state === 'failed') {
      const action = { text: 'qel.core.label.retry', run: retry };
      return <Failure header={header} text={text} error={error} action={action} />;
    }
    if (value !== undefined) return children(value as Exclude<T, undefined>);
    return state === 'loading' && <ZrtSkeletalLoader />;
  };
  return (
    <div ref={place} tabIndex={-1} {...outerProps('qel-load', outer)}>
      <Observer>{draw}</Observer>
    </div>
  );
}
