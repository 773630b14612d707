import { folded } from '@vandrel/core/folded';
import { logAndSwallow } from '@vandrel/framework/errors';
import type { NewWorker } from '@vandrel/people/adding';
import { peopleOf } from '@vandrel/people/client';
import { type Names, nameOf, type Person } from '@vandrel/people/person';
import type { AddingCompany } from './adding-company';

const searched = (names: Names) => folded(nameOf(names, { preferred: false }));

export const hasLeft = ({ worker }: Person): boolean => worker?.currentStatus?.statusType === 'TERMINATED';

/** Who works there, or did. Nobody where it can't be told. */
export async function workersOf(company: AddingCompany): Promise<Person[]> {
  const people = (await peopleOf([company]).catch(logAndSwallow('Nobody can tell who is there already:'))) ?? [];
  return people.filter(({ worker }) => worker);
}
export const isNamesake = ({ names }: Person, worker: Names): boolean => searched(names) === searched(worker);

/** Tells who has the name of somebody who works there: it may be the same person, and both would be paid. */
export async function namesakesIn(company: AddingCompany): Promise<(worker: NewWorker) => boolean> {
  const present = (await workersOf(company)).filter((person) => !hasLeft(person));
  const known = new Set(present.map(({ names }) => searched(names)));
  return (worker) => known.has(searched(worker));
}
