import type { Place } from '@vandrel/framework/place';
import { keptScreenState } from '@vandrel/framework/way-back';

/**
 * Calls `returned` when the browser's back or forward button leads to another visit of the same
 * page, such as from one employee to another. Both have the same address, so the page wouldn't
 * notice. `name` is the key under which the page has stored its state.
 */
export function onReturn<T>(name: string, place: Place, returned: (state: T) => void) {
  const onPopState = () => {
    const state = keptScreenState<T>(name, place);
    if (state !== undefined) returned(state);
  };
  addEventListener('popstate', onPopState);
  return () => removeEventListener('popstate', onPopState);
}
