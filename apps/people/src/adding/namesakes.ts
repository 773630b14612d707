import { asSearchText } from '@vandrel/core/search-text';
import type { NewWorker } from '@vandrel/people/adding';
import { loadPeople } from '@vandrel/people/client';
import { type NameParts, nameOf, type Person } from '@vandrel/people/person';
import { partition } from 'es-toolkit';
import type { AddingCompany } from './adding-company';

const searchNameOf = (names: NameParts) => asSearchText(nameOf(names, { preferred: false }));

export const formerStatusTypes: readonly string[] = ['TERMINATED', 'TRANSFERRED'];
export const hasLeft = ({ worker }: Partial<Person>): boolean =>
  formerStatusTypes.includes(worker?.currentStatus?.statusType ?? '');

/** Returns the current and former workers of a company. */
export async function loadWorkers(company: AddingCompany): Promise<Person[]> {
  const people = await loadPeople([company]);
  return people.filter(({ worker }) => worker);
}
export const isNamesake = ({ names }: Person, worker: NameParts): boolean =>
  searchNameOf(names) === searchNameOf(worker);

/**
 * Returns a function that finds an existing worker with the same name as a new person. It may be
 * the same person, who would then have two records. Current workers are found before former ones.
 */
export function namesakeFinder(
  people: readonly Person[],
): (worker: NewWorker) => Person | undefined {
  const [formerWorkers, currentWorkers] = partition(people, hasLeft);
  // A later entry replaces an earlier one with the same name, so the current workers come last.
  const personByName = new Map(
    [...formerWorkers, ...currentWorkers].map((person) => [searchNameOf(person.names), person]),
  );
  return (worker) => personByName.get(searchNameOf(worker));
}
export const loadNamesakeFinder = async (company: AddingCompany) =>
  namesakeFinder(await loadWorkers(company));
