import { isView, type ViewId, views } from '../views';

/** A place to which the user can go back. */
export interface TrailStop {
  /** The ID of a view, or of another application. */
  id: string;
  /** What the view showed, such as a review's ID. */
  of?: string;
  /** The name of that record, if the view has set one. */
  name?: string;
}

/**
 * Returns the stops that lead back from `next`, the nearest last. The way back always ends at the
 * first view. If the user has visited `next` before, all later stops are removed, so that the way
 * never goes in circles.
 */
export function trailStopsTo(
  next: TrailStop,
  first: ViewId,
  former: readonly TrailStop[],
  from?: TrailStop,
): readonly TrailStop[] {
  if (next.id === first) return [];
  const all = from && !(isView(from.id) && views[from.id].isPassing) ? [...former, from] : former;
  const known = all.findIndex(({ id }) => id === next.id);
  // Another application opened this view, and its own trail leads back there.
  if (known === 0) return [];
  const ways = known < 0 ? all : all.slice(0, known);
  return ways.length > 0 ? ways : [{ id: first }];
}
