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
 * because it would match everybody. `usedCriteria` are those of the filter that is edited.
 */
export function criteriaTable(usedCriteria: readonly FilterCriterion[] = []): FilterTable {
  const data = inject(PayrollState).clientPayrollData;
  const namesById = (entries: readonly ClientEntry[] = []) =>
    Object.fromEntries(entries.map(({ id, name }) => [id, name]));
  const texts = (keys: Readonly<Record<string, Key | SharedKey>>) =>
    mapValues(keys, (key) => textOf(key));
  const choicesByKey: Record<FilterKey, Record<string, string>> = {
    CHECK: texts({ UNPAID: 'payroll.arrange.filter.UNPAID', PAID: 'payroll.arrange.filter.PAID' }),
    PAY_TYPE: texts({
      HOURLY: 'payroll.section.HOURLY',
      SALARY: 'payroll.section.SALARY',
      OTHER: 'payroll.section.OTHER',
      VENDOR: 'payroll.section.VENDOR',
    }),
    SHIFT: namesById(data?.clientShifts),
    POSITION: namesById(data?.clientPositions),
    ORGANIZATION: Object.fromEntries(
      (data?.clientOrganizations ?? []).map(({ shortName }) => [shortName, shortName]),
    ),
    LOCATION: namesById(data?.clientLocations),
    PAY_FREQUENCY: namesById(data?.clientDefinedPayFrequencyList),
  };
  const usedCriteriaByKey = groupBy(usedCriteria, ({ key }) => key);
  const filterOf = (key: FilterKey) => {
    const usedChoices = Object.fromEntries(
      (usedCriteriaByKey[key] ?? []).map(({ value, displayName }) => [value, displayName]),
    );
    const choices = choicesByKey[key];
    // The filter may use values that the company no longer has. They come last.
    const allChoices = { ...choices, ...usedChoices, ...choices };
    return optionsFilter(allChoices, [], textOf(`payroll.arrange.filter.${key}`));
  };
  const keys = Object.keys(choicesByKey) as FilterKey[];
  const usefulKeys = keys.filter(
    (key) => key in usedCriteriaByKey || Object.keys(choicesByKey[key]).length > 1,
  );
  return Object.fromEntries(usefulKeys.map((key) => [key, filterOf(key)]));
}

export const criterionValuesByKey = (
  criteria: readonly FilterCriterion[],
): Record<string, string[]> =>
  mapValues(
    groupBy(criteria, ({ key }) => key),
    (group) => group.map(({ value }) => value),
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
