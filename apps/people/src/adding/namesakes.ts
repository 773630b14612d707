import { asSearchText } from '@vandrel/core/search-text';
import type { NewWorker } from '@vandrel/people/adding';
import { peopleOf } from '@vandrel/people/client';
import { type NameParts, nameOf, type Person } from '@vandrel/people/person';
import { partition } from 'es-toolkit';
import type { AddingCompany } from './adding-company';

const searched = (names: NameParts) => asSearchText(nameOf(names, { preferred: false }));

export const formerStatusTypes: readonly string[] = ['TERMINATED', 'TRANSFERRED'];
export const hasLeft = ({ worker }: Partial<Person>): boolean =>
  formerStatusTypes.includes(worker?.currentStatus?.statusType ?? '');

/** Returns the current and former workers of a company. */
export const workersOf = async (company: AddingCompany): Promise<Person[]> =>
  (await peopleOf([company])).filter(({ worker }) => worker);
export const isNamesake = ({ names }: Person, worker: NameParts): boolean =>
  searched(names) === searched(worker);

/**
 * Returns a function that finds an existing worker with the same name as a new person. It may be
 * the same person, who would then have two records. Current workers are found before former ones.
 */
export function namesakeFinder(
  people: readonly Person[],
): (worker: NewWorker) => Person | undefined {
  const known = new Map(
    partition(people, hasLeft)
      .flat()
      .map((person) => [searched(person.names), person]),
  );
  return (worker) => known.get(searched(worker));
}
export const loadNamesakeFinder = async (company: AddingCompany) =>
  namesakeFinder(await workersOf(company));
