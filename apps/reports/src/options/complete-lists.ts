import { inject } from '@vandrel/framework/injector';
import { LocalStorage } from '@vandrel/framework/local-storage';
import { omitBy, pickBy } from 'es-toolkit';
import type { ReportInputs } from '../data/records';
import { allOfThem, type OptionForm } from './option-forms';
import { type Filled, initialOf } from './submission';

const keyOf = (entry: string) => `reports.all.${entry}`;

/**
 * Remembers in the browser which lists were completely selected, by their number of entries. The
 * service only stores the ids, so entries that are added later would be missing. `entries` are the
 * ids of the report and of its preset in a set.
 */
export function rememberCompleteLists(
  { options = {} }: OptionForm,
  inputs: ReportInputs,
  filled: Filled,
  entries: readonly (string | undefined)[],
): void {
  const counts = Object.entries(options).map(([option, row]) => {
    const { length } = row[0] === allOfThem ? (initialOf(row, inputs) as string[]) : [];
    return [
      `${option}Value`,
      (filled[option] as string[] | undefined)?.length === length && length,
    ] as const;
  });
  for (const entry of entries)
    if (entry) inject(LocalStorage).set(keyOf(entry), pickBy(Object.fromEntries(counts), Boolean));
}

/**
 * Removes saved lists that were completely selected. The form then begins with all current entries.
 */
export function withoutCompleteLists(inputs: ReportInputs, entry: string): ReportInputs {
  const counts = inject(LocalStorage).get<Record<string, number>>(keyOf(entry)) ?? {};
  return omitBy(
    inputs,
    (saved, name) => Array.isArray(saved) && saved.length === counts[name],
  ) as ReportInputs;
}
