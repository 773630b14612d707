import type { Tracker, TrackingData } from '@vandrel/core/trackers';
import { isEqual } from 'es-toolkit';
import {
  type ComponentType,
  createContext,
  createElement,
  type ReactNode,
  useContext,
  useMemo,
  useRef,
  useState,
} from 'react';
import { quon } from '../quon/quon';

const TrackerContext = createContext<Tracker>(quon.tracker);

/**
 * Returns the tracker of the closest `useChildTracker` above this view, or else the tracker of the
 * page.
 */
export const useTracker = (): Tracker => useContext(TrackerContext);

/**
 * Returns a tracker that adds the context to its records, and a provider that passes it to child
 * views. The provider always stays the same component, so that its children keep their state. The
 * tracker changes when the context does.
 */
export function useChildTracker(
  context: TrackingData,
): [tracker: Tracker, Provider: ComponentType<{ children?: ReactNode }>] {
  const parent = useTracker();
  // Callers usually pass a new object in each render. The tracker changes only if its content does.
  const latestContext = useRef(context);
  if (!isEqual(latestContext.current, context)) latestContext.current = context;
  const stableContext = latestContext.current;
  const tracker = useMemo(() => parent.child({ context: stableContext }), [parent, stableContext]);

  const latestTracker = useRef(tracker);
  latestTracker.current = tracker;
  const [Provider] = useState(
    () =>
      function ChildTracker({ children }: { children?: ReactNode }) {
        return createElement(TrackerContext, { value: latestTracker.current }, children);
      },
  );
  return [tracker, Provider];
}
