import { folded } from '@vandrel/core/folded';
import { logAndSwallow } from '@vandrel/framework/errors';
import type { NewWorker } from '@vandrel/people/adding';
import { peopleOf } from '@vandrel/people/client';
import { type Names, nameOf } from '@vandrel/people/person';
import type { AddingCompany } from './adding-company';

const searched = (names: Names) => folded(nameOf(names, { preferred: false }));

/** Tells who has the name of somebody who works there: it may be the same person, and both would be paid. */
export async function namesakesIn(company: AddingCompany): Promise<(worker: NewWorker) => boolean> {
  const people = (await peopleOf([company]).catch(logAndSwallow('Nobody can tell who is there already:'))) ?? [];
  const present = people.filter(({ worker }) => worker && worker.currentStatus?.statusType !== 'TERMINATED');
  const known = new Set(present.map(({ names }) => searched(names)));
  return (worker) => known.has(searched(worker));
}
