import { placeService } from '@vandrel/company/places';
import { addDays, today } from '@vandrel/core/day';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { groupBy, mapValues } from 'es-toolkit';
import { addressFormOf } from '../places/place-form';
import { statesOf } from './state-taxes';

/** In days. */
const lately = 30;

/** The names of the places that have lately brought taxes of another state, by the `value` of that; nothing for a state that isn’t new. */
export type NewStates = (state: string) => readonly string[] | undefined;

export async function loadNewStateLookup({ caid }: ClientSelectionItem): Promise<NewStates> {
  const [before, all] = await Promise.all([statesOf(caid, addDays(today(), -lately)), placeService.places({ caid })]);
  const known = new Set(before.map(({ stateGeoAreaType }) => stateGeoAreaType.value));
  const places = groupBy(all, ({ address }) => addressFormOf(address).state ?? '');
  const names = mapValues(places, (all) => all.map(({ locationName }) => locationName));
  // To a new company all of them are new.
  return (state) => (known.size === 0 || known.has(state) ? undefined : (names[state] ?? []));
}
