import { inject } from '@vandrel/framework/injector';
import type { List, Sort } from '@vandrel/framework/list';
import { LocaleService } from '@vandrel/framework/locale';

/** What somebody sees of a list, and what narrows it. */
export interface ListFigures {
  shown: number;
  all: number;
  isNarrowed: boolean;
  /** "Category: Benefits, Safety >> Status: Active". Left out where no filter is set. */
  criteria?: string;
  /** Values that are chosen, over all filters. */
  chosen: number;
  sort?: Sort;
}

const titles: Record<string, string> = { fileExtension: 'FileType', onboarding: 'OnboardingSelection' };
const titleOf = (name: string) => titles[name] ?? name.charAt(0).toUpperCase() + name.slice(1);

export function figuresOf({ filters, rows, all, isNarrowed, sort }: List<any, any>): ListFigures {
  const groups = filters.set.map((name) => {
    const filter = filters.table[name]!;
    const nameOf = (value: any): string => (filter.kind === 'options' ? inject(LocaleService).text(filter.texts[value]!) : value.name);
    return { title: titleOf(name), names: filters.applied[name].map(nameOf).sort() as string[] };
  });
  const said = groups.map(({ title, names }) => `${title}: ${names.join(', ')}`).sort();
  return {
    shown: rows.length,
    all,
    isNarrowed,
    criteria: said.join(' >> ') || undefined,
    chosen: groups.reduce((sum, { names }) => sum + names.length, 0),
    sort,
  };
}
