import { addDays, today } from '@vandrel/core/day';
import { compact } from 'es-toolkit';
import { anyHoldReasonId, emptyCriteria } from './criteria';
import type { PayrollManagerUser, SearchCriteria } from './records';
import type { Key } from './texts/en';

type Preset = (user: PayrollManagerUser) => Partial<SearchCriteria>;

export const quickFilters = {
  onHold: () => ({ holdReason: { criteria: [{ value: anyHoldReasonId, label: '' }] } }),
  thisWeek: () => ({
    checkDate: { criteria: { startDate: today(), endDate: addDays(today(), 7) } },
  }),
  mine: ({ defaultFilters }) => ({
    primarySpecialist: { criteria: compact([defaultFilters?.primarySpecialist]) },
  }),
} satisfies Record<string, Preset>;
export type QuickFilter = keyof typeof quickFilters;

export const textOfQuick = (name: QuickFilter): Key => `psm.quick.${name}`;

export const criteriaOfQuick = (
  name: QuickFilter,
  label: string,
  user: PayrollManagerUser,
): SearchCriteria => ({
  ...emptyCriteria,
  ...quickFilters[name](user),
  quickFilter: { criteria: [{ value: name, label }] },
});
