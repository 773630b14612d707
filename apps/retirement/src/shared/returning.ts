import type { Place } from '@vandrel/framework/place';
import { keptScreenState } from '@vandrel/framework/way-back';

/**
 * The browser’s buttons may lead from one visit of a page to another of its visits, as from one person to the one before. Both have the same
 * address, so that nothing else tells the page: this hears what was kept there under the name.
 */
export function onReturn<T>(name: string, place: Place, returned: (found: T) => void) {
  const hear = () => {
    const found = keptScreenState<T>(name, place);
    if (found !== undefined) returned(found);
  };
  addEventListener('popstate', hear);
  return () => removeEventListener('popstate', hear);
}
