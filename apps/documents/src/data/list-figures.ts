import type { Filters } from '@vandrel/framework/filters';
import type { List, Sort } from '@vandrel/framework/list';
import { translator } from '@vandrel/framework/locale';
import { sumBy } from 'es-toolkit';
import type { Key } from '../texts/en';

const textOf = translator();

/** What a list shows, for analytics: its counts, and its search and filters. */
export interface ListFigures {
  shown: number;
  unfilteredTotal: number;
  isFiltered: boolean;
  /**
   * The filters as text, such as "Category: Benefits, Safety >> Status: Active". Missing if no
   * filter is set.
   */
  criteria?: string;
  chosenValueCount: number;
  sort?: Sort;
}

const filterTitles: Record<string, string> = {
  fileExtension: 'FileType',
  onboarding: 'OnboardingSelection',
};
const titleOf = (filterName: string) =>
  filterTitles[filterName] ?? filterName.charAt(0).toUpperCase() + filterName.slice(1);

/** Returns the selected values of each filter, as the user reads them. */
const selectedValuesOf = (filters: Filters) =>
  filters.active.map((name) => {
    const filter = filters.table[name]!;
    const nameOf = (value: any): string =>
      filter.kind === 'options' ? textOf(filter.texts[value]!) : value.name;
    const names: string[] = filters.applied[name].map(nameOf);
    return { title: titleOf(name), names: names.sort() };
  });

export function figuresOf({
  filters,
  rows,
  unfilteredTotal,
  isFiltered,
  sort,
}: List<any, any>): ListFigures {
  const selected = selectedValuesOf(filters);
  const filterTexts = selected.map(({ title, names }) => `${title}: ${names.join(', ')}`);
  return {
    shown: rows.length,
    unfilteredTotal,
    isFiltered,
    criteria: filterTexts.sort().join(' >> ') || undefined,
    chosenValueCount: sumBy(selected, ({ names }) => names.length),
    sort,
  };
}

/**
 * Returns what the list shows, as a text key or a text: search results, the selected filter values,
 * or all documents.
 */
export function listDescriptionOf({ search, filters }: List<any, any>): string {
  if (search) return 'documents.listed.found' satisfies Key;
  const selectedNames = selectedValuesOf(filters).flatMap(({ names }) => names);
  if (selectedNames.length > 1) return 'documents.listed.chosen' satisfies Key;
  return selectedNames[0] ?? ('documents.listed.all' satisfies Key);
}
