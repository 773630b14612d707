import { zipCodeOf } from '@vandrel/sandbox/tables';
import type { ImportField } from '../../src/imports/imports';
import type { PlaceDraft } from '../../src/places/places';
import { dateIn } from '../days';
import type { Refusal } from '../messages';
import type { PlaceEditor } from '../places/changes';
import { faultsOfAddress } from '../places/check';
import { isSameTown, townOf } from '../places/towns';
import { stateBy } from '../taxes/rows';

const labels = {
  locationName: ['Name', 'Nombre'],
  addressLine1: ['Street', 'Calle'],
  addressLine2: ['Suite or floor', 'Oficina o piso'],
  city: ['City', 'Ciudad'],
  state: ['State', 'Estado'],
  postalCode: ['ZIP code', 'Código postal'],
  phone: ['Phone', 'Teléfono'],
  startDate: ['Open since', 'Abierto desde'],
} as const;
type Field = keyof typeof labels;
const required: readonly Field[] = ['locationName', 'addressLine1', 'city', 'state', 'postalCode'];
export const addressFields = (language: 'en' | 'es'): ImportField[] =>
  (Object.keys(labels) as Field[]).map((name) => ({
    name,
    label: labels[name][language === 'es' ? 1 : 0],
    isRequired: required.includes(name),
  }));

export type ImportRowValues = Partial<Record<string, string>>;

/** Returns the errors in the cells of a row, with their fields. */
function faultsIn(values: ImportRowValues): Refusal[] {
  const missing = required.filter((field) => !values[field]?.trim());
  if (missing.length > 0) return missing.map((field) => ({ id: 'ROW247', field }));
  const { state = '', city = '', postalCode = '', startDate } = values;
  const region = stateIn(state);
  if (!region) return [{ id: 'ROW248', args: [state], field: 'state' }];
  const town = townOf(postalCode);
  const isInTown = town?.state === region.abbreviation && isSameTown(town.city, city);
  if (town && !isInTown)
    return [
      { id: 'ROW249', args: [postalCode, `${town.city}, ${town.state}`], field: 'postalCode' },
    ];
  const faults = faultsOfAddress(draftOf(values).address!).map((fault) => ({
    ...fault,
    field: fault.id === 'ADDRESS222' ? 'addressLine1' : 'postalCode',
  }));
  if (startDate && !dateIn(startDate))
    faults.push({ id: 'DAY203', args: [startDate], field: 'startDate' });
  return faults;
}
const stateIn = (text: string) => stateBy(text.trim().toUpperCase().replaceAll(' ', '_'));

function draftOf({
  locationName = '',
  addressLine1,
  addressLine2,
  city,
  state = '',
  postalCode,
  phone,
  startDate,
}: ImportRowValues): PlaceDraft {
  return {
    locationName,
    address: {
      addressLine1,
      addressLine2,
      city,
      postalCode,
      countrySubdivision: `US-${stateIn(state)?.abbreviation}`,
      countryCodeISO: 'US',
    },
    phone,
    ...(startDate && { startDate: dateIn(startDate) }),
  };
}

/** Saves the place in a row, or returns why it can't be saved. */
export function savePlaceOf(cells: ImportRowValues, placeEditor: PlaceEditor): Refusal[] {
  const values = { ...cells, postalCode: zipCodeOf(cells['postalCode']) };
  const faults = faultsIn(values);
  if (faults.length > 0) return faults;
  const saved = placeEditor.save(draftOf(values), { isAddressConfirmed: true });
  return 'id' in saved ? [{ ...saved, field: saved.field?.replace('address.', '') }] : [];
}
