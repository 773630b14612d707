import type { Filters } from '@vandrel/framework/filters';
import type { List, Sort } from '@vandrel/framework/list';
import { translator } from '@vandrel/framework/locale';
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

const titles: Record<string, string> = {
  fileExtension: 'FileType',
  onboarding: 'OnboardingSelection',
};
const titleOf = (name: string) => titles[name] ?? name.charAt(0).toUpperCase() + name.slice(1);

/** Returns the selected values of each filter, as the user reads them. */
const chosenIn = (filters: Filters) =>
  filters.active.map((name) => {
    const filter = filters.table[name]!;
    const nameOf = (value: any): string =>
      filter.kind === 'options' ? textOf(filter.texts[value]!) : value.name;
    return { title: titleOf(name), names: filters.applied[name].map(nameOf).sort() as string[] };
  });

export function figuresOf({
  filters,
  rows,
  unfilteredTotal,
  isFiltered,
  sort,
}: List<any, any>): ListFigures {
  const groups = chosenIn(filters);
  const said = groups.map(({ title, names }) => `${title}: ${names.join(', ')}`).sort();
  return {
    shown: rows.length,
    unfilteredTotal,
    isFiltered,
    criteria: said.join(' >> ') || undefined,
    chosenValueCount: groups.reduce((sum, { names }) => sum + names.length, 0),
    sort,
  };
}

/**
 * Returns what the list shows, as a text key or a text: search results, the selected filter values,
 * or all documents.
 */
export function listedIn({ search, filters }: List<any, any>): string {
  if (search) return 'documents.listed.found' satisfies Key;
  const [one, ...others] = chosenIn(filters).flatMap(({ names }) => names);
  if (others.length > 0) return 'documents.listed.chosen' satisfies Key;
  return one ?? ('documents.listed.all' satisfies Key);
}
