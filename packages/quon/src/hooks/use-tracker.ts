import type { Tracker, TrackingData } from '@vandrel/core/trackers';
import { isEqual } from 'es-toolkit';
import { type ComponentType, createContext, createElement, type ReactNode, useContext, useMemo, useRef, useState } from 'react';
import { quon } from '../quon/quon';

const TrackerContext = createContext<Tracker>(quon.tracker);

/** The tracker of the nearest `useChildTracker` above, else the page's. */
export const useTracker = (): Tracker => useContext(TrackerContext);

/**
 * A tracker whose records tell where they come from, and the component that hands it to the views below. The component stays
 * the same one, so what stands in it keeps its state; the tracker is another one when the context says something else.
 */
export function useChildTracker(context: TrackingData): [tracker: Tracker, Provider: ComponentType<{ children?: ReactNode }>] {
  const parent = useTracker();
  const known = useRef(context);
  if (!isEqual(known.current, context)) known.current = context;
  const told = known.current;
  const tracker = useMemo(() => parent.child({ context: told }), [parent, told]);

  const current = useRef(tracker);
  current.current = tracker;
  const [Provider] = useState(
    () =>
      function ChildTracker({ children }: { children?: ReactNode }) {
        return createElement(TrackerContext, { value: current.current }, children);
      },
  );
  return [tracker, Provider];
}
