import type { Place } from '../place/place';
import { keep, kept } from '../way-back/way-back';
import type { Sort } from './query';

export interface Remembered {
  of: unknown;
  search: string;
  sort: Sort | undefined;
  page: number;
  size: number | undefined;
  at: string | undefined;
  opened: string | undefined;
  filters: object;
}

/** As long as somebody stays in an application its place is the same. */
const places = new WeakMap<Place, Map<string, Remembered>>();

export const recall = (place: Place, name: string | undefined): Remembered | undefined =>
  name ? (places.get(place)?.get(name) ?? kept(name, place)) : undefined;

export function remember(place: Place, name: string, left: Remembered): void {
  const known = places.get(place) ?? new Map<string, Remembered>();
  places.set(place, known.set(name, left));
  keep(name, place, left);
}
