import { userStorageKey } from '@vandrel/framework/local-storage';
import { useState } from 'react';
import { quon } from '../quon/quon';
import { useStableCallback } from './use-stable-callback';

/** A text that outlives the view: it is still there when the view is shown the next time. */
export function usePersistentState(
  key: string,
  initial: string,
  storage: Storage = localStorage,
): [value: string, set: (value: string) => void] {
  // Session storage ends with the user anyway.
  const place = storage === localStorage ? userStorageKey(key) : key;
  const [kept, keep] = useState({ place, value: storage.getItem(place) ?? initial });
  const value = kept.place === place ? kept.value : (storage.getItem(place) ?? initial);

  const set = useStableCallback((next: string) => {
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
