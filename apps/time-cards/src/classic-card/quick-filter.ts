import type { Choice } from '@vandrel/framework/filters';
import { isEqual, pick } from 'es-toolkit';
import type { DetailsFilterValues } from '../details/details-filters';

/**
 * The employees that the user steps through: one of these filters, or the search from the time card
 * list.
 */
export const quickFilters = ['active', 'everybody', 'missingPunches', 'exceptions'] as const;
export type QuickFilter = (typeof quickFilters)[number];
type Chosen = Omit<DetailsFilterValues, 'search'>;

const nothing: Chosen = { status: [], data: [], unit: [], custom: [], employee: [] };
const values: Readonly<Record<QuickFilter, Chosen>> = {
  active: { ...nothing, status: ['active'] },
  everybody: nothing,
  missingPunches: { ...nothing, data: ['missingPunches'] },
  exceptions: { ...nothing, data: ['exceptions'] },
};

export const quickFilterValuesOf = (choice: QuickFilter | Choice): Chosen =>
  typeof choice === 'string' ? values[choice] : { ...nothing, custom: [choice] };

/**
 * Returns the active quick filter, or the id of a saved one. Undefined if the user came with
 * another filter.
 */
export function quickFilterIn(
  applied: DetailsFilterValues,
): QuickFilter | `saved ${string}` | undefined {
  const chosenValues = pick(applied, ['status', 'data', 'unit', 'custom', 'employee']);
  const [saved] = chosenValues.custom;
  if (saved && isEqual(chosenValues, quickFilterValuesOf(saved))) return `saved ${saved.id}`;
  return quickFilters.find((one) => isEqual(chosenValues, values[one]));
}
