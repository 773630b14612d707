import type { Choice, Filters } from '@vandrel/framework/filters';

type AnyFilters = Filters<any>;

const chosenOf = (filters: AnyFilters, values: Readonly<Record<string, readonly (string | Choice)[]>>) =>
  filters.pills.flatMap((name) => (values[name] ?? []).map((value) => ({ name, value })));

/** What each chosen option is called: keys, or ready texts. */
export const chosenOptionNames = (filters: AnyFilters): string[] =>
  chosenOf(filters, filters.applied).map(({ name, value }) => {
    const filter = filters.table[name]!;
    if (typeof value !== 'string') return value.name;
    return filter.kind === 'options' ? filter.texts[value]! : value;
  });

export const chosenOptionCount = (filters: AnyFilters, values: object): number => chosenOf(filters, values as AnyFilters['applied']).length;

/** For the statistics, in one language. What a company has named itself is only counted. */
export const filtersAnalyticsText = (filters: AnyFilters, values: object): string =>
  filters.pills
    .flatMap((name) => {
      const chosen = (values as Record<string, readonly (string | Choice)[]>)[name]!;
      if (chosen.length === 0) return [];
      return `${name}: ${typeof chosen[0] === 'string' ? chosen.join(', ') : chosen.length}`;
    })
    .join('; ');
