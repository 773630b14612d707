import { Filters, type FilterTable, optionsFilter } from '@vandrel/framework/filters';
import { inject } from '@vandrel/framework/injector';
import { translator } from '@vandrel/framework/locale';
import type { ClientEntry, FilterCriterion, FilterKey } from '@vandrel/payroll/records';
import { groupBy, mapValues } from 'es-toolkit';
import { PayrollState } from '../state/payroll-state';
import type { Key as SharedKey } from '../texts/en';
import type { Key } from './texts/en';

const textOf = translator<Key | SharedKey>();

/**
 * Returns the filters that this company can use. A filter with only one possible value is left out,
 * because it would match everybody.
 */
export function criteriaTable(used: readonly FilterCriterion[] = []): FilterTable {
  const data = inject(PayrollState).clientPayrollData;
  const named = (some: readonly ClientEntry[] = []) =>
    Object.fromEntries(some.map(({ id, name }) => [id, name]));
  const texts = (keys: Readonly<Record<string, Key | SharedKey>>) =>
    mapValues(keys, (key) => textOf(key));
  const all: Record<FilterKey, Record<string, string>> = {
    CHECK: texts({ UNPAID: 'payroll.arrange.filter.UNPAID', PAID: 'payroll.arrange.filter.PAID' }),
    PAY_TYPE: texts({
      HOURLY: 'payroll.section.HOURLY',
      SALARY: 'payroll.section.SALARY',
      OTHER: 'payroll.section.OTHER',
      VENDOR: 'payroll.section.VENDOR',
    }),
    SHIFT: named(data?.clientShifts),
    POSITION: named(data?.clientPositions),
    ORGANIZATION: Object.fromEntries(
      (data?.clientOrganizations ?? []).map(({ shortName }) => [shortName, shortName]),
    ),
    LOCATION: named(data?.clientLocations),
    PAY_FREQUENCY: named(data?.clientDefinedPayFrequencyList),
  };
  const usedOf = groupBy(used, ({ key }) => key);
  const useful = Object.entries(all).filter(
    ([key, choices]) => key in usedOf || Object.keys(choices).length > 1,
  );
  return Object.fromEntries(
    useful.map(([key, choices]) => {
      // Values that a saved filter uses but the company no longer has. They come last.
      const former = Object.fromEntries(
        (usedOf[key as FilterKey] ?? []).map(({ value, displayName }) => [value, displayName]),
      );
      return [
        key,
        optionsFilter(
          { ...choices, ...former, ...choices },
          [],
          textOf(`payroll.arrange.filter.${key as FilterKey}`),
        ),
      ];
    }),
  );
}

export const criterionValuesByKey = (
  criteria: readonly FilterCriterion[],
): Record<string, string[]> =>
  mapValues(
    groupBy(criteria, ({ key }) => key),
    (some) => some.map(({ value }) => value),
  );

export const criteriaIn = ({ table, pills, applied }: Filters): FilterCriterion[] =>
  pills.flatMap((key) => {
    const { texts } = table[key] as { texts: Record<string, string> };
    return (applied[key] as string[]).map((value) => ({
      key: key as FilterKey,
      value,
      displayName: texts[value]!,
    }));
  });

export function filtersOf(criteria: readonly FilterCriterion[]): Filters {
  const filters = new Filters(criteriaTable(criteria));
  filters.start(criterionValuesByKey(criteria));
  return filters;
}
