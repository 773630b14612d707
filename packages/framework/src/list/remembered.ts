import type { Place } from '../place/place';
import { keepScreenState, keptScreenState } from '../way-back/way-back';
import type { Sort } from './query';

export interface RememberedList {
  of: unknown;
  search: string;
  sort: Sort | undefined;
  page: number;
  size: number | undefined;
  at: string | undefined;
  opened: string | undefined;
  filters: object;
}

/**
 * The saved lists of each place. The `Place` object stays the same until the user leaves the
 * application.
 */
const places = new WeakMap<Place, Map<string, RememberedList>>();

export const recallList = (place: Place, name: string | undefined): RememberedList | undefined =>
  name ? (places.get(place)?.get(name) ?? keptScreenState(name, place)) : undefined;

export function rememberList(place: Place, name: string, left: RememberedList): void {
  const known = places.get(place) ?? new Map<string, RememberedList>();
  places.set(place, known.set(name, left));
  keepScreenState(name, place, left);
}
