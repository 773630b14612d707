import { isView, type ViewId, views } from '../views';

/** Somewhere that the way back leads to. */
export interface TrailStop {
  /** Of a view, or of another application. */
  id: string;
  /** What the view was about, such as a review. */
  of?: string;
  /** What that is called, where the view has said so. */
  name?: string;
}

/**
 * The stops that lead to `next`, the nearest last: in the end always to the first view. Whoever comes to a view again, by whatever way,
 * stands where they stood then, so that the way never leads in circles.
 */
export function trailStopsTo(next: TrailStop, first: ViewId, former: readonly TrailStop[], from?: TrailStop): readonly TrailStop[] {
  if (next.id === first) return [];
  const all = from && !(isView(from.id) && views[from.id].isPassing) ? [...former, from] : former;
  const known = all.findIndex(({ id }) => id === next.id);
  // Another application has opened it: its trail leads back there.
  if (known === 0) return [];
  const ways = known < 0 ? all : all.slice(0, known);
  return ways.length > 0 ? ways : [{ id: first }];
}
