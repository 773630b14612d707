import { asSearchText } from '@vandrel/core/search-text';
import { logAndSwallow } from '@vandrel/framework/errors';
import type { NewWorker } from '@vandrel/people/adding';
import { peopleOf } from '@vandrel/people/client';
import { type NameParts, nameOf, type Person } from '@vandrel/people/person';
import { partition } from 'es-toolkit';
import type { AddingCompany } from './adding-company';

const searched = (names: NameParts) => asSearchText(nameOf(names, { preferred: false }));

export const formerStatusTypes: readonly string[] = ['TERMINATED', 'TRANSFERRED'];
export const hasLeft = ({ worker }: Partial<Person>): boolean => formerStatusTypes.includes(worker?.currentStatus?.statusType ?? '');

/** Who works there, or did. Nobody where it can't be told. */
export async function workersOf(company: AddingCompany): Promise<Person[]> {
  const people = (await peopleOf([company]).catch(logAndSwallow('Nobody can tell who is there already:'))) ?? [];
  return people.filter(({ worker }) => worker);
}
export const isNamesake = ({ names }: Person, worker: NameParts): boolean => searched(names) === searched(worker);

/** Finds who has the name of somebody new: it may be the same person, who would have two records. Who works there counts before who has left. */
export function namesakeFinder(people: readonly Person[]): (worker: NewWorker) => Person | undefined {
  const known = new Map(
    partition(people, hasLeft)
      .flat()
      .map((person) => [searched(person.names), person]),
  );
  return (worker) => known.get(searched(worker));
}
export const loadNamesakeFinder = async (company: AddingCompany) => namesakeFinder(await workersOf(company));
