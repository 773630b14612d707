import type { Choice, Filters } from '@vandrel/framework/filters';

type AnyFilters = Filters<any>;

const chosenOf = (
  filters: AnyFilters,
  values: Readonly<Record<string, readonly (string | Choice)[]>>,
) => filters.pills.flatMap((name) => (values[name] ?? []).map((value) => ({ name, value })));

/** Returns the names of all chosen options. Each is a text key or a finished text. */
export const chosenOptionNames = (filters: AnyFilters): string[] =>
  chosenOf(filters, filters.applied).map(({ name, value }) => {
    const filter = filters.table[name]!;
    if (typeof value !== 'string') return value.name;
    return filter.kind === 'options' ? filter.texts[value]! : value;
  });

export const chosenOptionCount = (filters: AnyFilters, values: object): number =>
  chosenOf(filters, values as AnyFilters['applied']).length;

/**
 * Returns the chosen filters for analytics. It uses the ids of the options, which are the same in
 * every language. Names that a company has given aren't included, only their number.
 */
export const filtersAnalyticsText = (filters: AnyFilters, values: object): string =>
  filters.pills
    .flatMap((name) => {
      const chosenOptions = (values as Record<string, readonly (string | Choice)[]>)[name]!;
      if (chosenOptions.length === 0) return [];
      return `${name}: ${typeof chosenOptions[0] === 'string' ? chosenOptions.join(', ') : chosenOptions.length}`;
    })
    .join('; ');
