import { placeService } from '@vandrel/company/places';
import { addDays, today } from '@vandrel/core/day';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { groupBy, mapValues } from 'es-toolkit';
import { addressFormOf } from '../places/place-form';
import { statesOf } from './state-taxes';

/** The number of days for which a state counts as new. */
const daysNew = 30;

/**
 * Returns the names of the locations that have recently brought taxes of this state. `state` is its
 * `value`. Undefined if the state isn't new.
 */
export type NewStates = (state: string) => readonly string[] | undefined;

export async function loadNewStateLookup({ caid }: ClientSelectionItem): Promise<NewStates> {
  const [earlierStates, allPlaces] = await Promise.all([
    statesOf(caid, addDays(today(), -daysNew)),
    placeService.places({ caid }),
  ]);
  const known = new Set(earlierStates.map(({ stateGeoAreaType }) => stateGeoAreaType.value));
  const placesByState = groupBy(allPlaces, ({ address }) => addressFormOf(address).state ?? '');
  const namesByState = mapValues(placesByState, (places) =>
    places.map(({ locationName }) => locationName),
  );
  // For a new company, every state would be new, so none is marked.
  if (known.size === 0) return () => undefined;
  return (state) => (known.has(state) ? undefined : (namesByState[state] ?? []));
}
