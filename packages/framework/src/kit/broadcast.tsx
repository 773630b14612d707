import { useEffectEvent, useLayoutEffect } from 'react';
import { onBroadcast } from '../eventing/eventing';

/** Listens to the other applications of the page for as long as the view is there. */
export function useBroadcast<P = any>(name: string, listener: (payload: P) => void): void {
  const hear = useEffectEvent(listener);
  useLayoutEffect(() => onBroadcast<P>(name, (payload) => hear(payload)), [name]);
}
