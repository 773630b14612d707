import { pageVariables } from '@vandrel/framework/page';
import { useState } from 'react';
import { quon } from '../quon/quon';
import { useStable } from './use-stable';

/** Session storage ends with the user. What stays in local storage is kept apart, as on a shared device nobody may meet another's entries. */
const ownKey = (storage: Storage, key: string) => (storage === localStorage ? `${pageVariables.get<string>('smGuid') ?? ''}${key}` : key);

/** A text that outlives the view: it is still there when the view is shown the next time. */
export function usePersistentState(
  key: string,
  initial: string,
  storage: Storage = localStorage,
): [value: string, set: (value: string) => void] {
  const place = ownKey(storage, key);
  const [kept, keep] = useState({ place, value: storage.getItem(place) ?? initial });
  const value = kept.place === place ? kept.value : (storage.getItem(place) ?? initial);

  const set = useStable((next: string) => {
    keep({ place, value: next });
    try {
      storage.setItem(place, next);
    } catch (failure) {
      // A full or forbidden storage costs the memory, not the view.
      quon.tracker.error(failure);
    }
  });
  return [value, set];
}
