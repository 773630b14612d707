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
 * Returns the stops that lead back from `openedStop`, the nearest last. The way back always ends at
 * the first view. If the user has visited `openedStop` before, all later stops are removed, so that
 * the way never goes in circles.
 */
export function trailStopsTo(
  openedStop: TrailStop,
  first: ViewId,
  former: readonly TrailStop[],
  from?: TrailStop,
): readonly TrailStop[] {
  if (openedStop.id === first) return [];
  const isFromPassingView = from && isView(from.id) && views[from.id].isPassing;
  const visited = from && !isFromPassingView ? [...former, from] : former;
  const earlierVisit = visited.findIndex(({ id }) => id === openedStop.id);
  // Another application opened this view, and its own trail leads back there.
  if (earlierVisit === 0) return [];
  const stops = earlierVisit < 0 ? visited : visited.slice(0, earlierVisit);
  return stops.length > 0 ? stops : [{ id: first }];
}
