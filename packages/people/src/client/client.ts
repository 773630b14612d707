import { idsAsStrings, inLanguage, record, rows } from '@vandrel/framework/answers';
import { DataError } from '@vandrel/framework/errors';
import { get, restService } from '@vandrel/framework/rest-service';
import { compact } from 'es-toolkit';
import { type Person, type PersonKey, personIn } from '../person/person';
import type { DirectoryCompany, OwnWorker, PersonResource } from '../records/records';

const remote = restService(
  'tovlik.people.remote.url',
  {
    companies: rows(get<DirectoryCompany>()('/party-rem/companies?caid=:caids?')),
    people: rows(get<PersonResource>()('/party-rem/people?caid=:caids?')),
    own: record(get<OwnWorker>()('/party-rem/companies/:caid/user-info')),
    /** Somebody who is only a user is found by their `ueid`, too. */
    person: record(get<PersonResource>()('/party-rem/companies/:caid/people?weid=:weid')),
  },
  { ...inLanguage, ...idsAsStrings },
);

/** Those of several companies whose people the user may see. */
export const directoryCompanies = (caids: readonly string[]): Promise<DirectoryCompany[]> => remote.companies({ caids });

interface Company {
  caid: string;
  displayId: string;
}

/** All of several companies, also who has left or is still to begin. */
export async function peopleOf(companies: readonly Company[]): Promise<Person[]> {
  const found = await remote.people({ caids: companies.map(({ caid }) => caid) });
  const clientIdOf = new Map(companies.map(({ caid, displayId }) => [caid, displayId]));
  return compact(found.map((resource) => personIn(resource, { clientId: clientIdOf.get(resource.caid) })));
}

/** Whom a company knows the user as. It rejects with the status 404 for who doesn’t work for it. */
export const ownWorkerIn = (caid: string): Promise<OwnWorker> => remote.own({ caid });

/** It rejects with the status 404 for one whom the company doesn’t know any more. */
export async function personOf(known: Pick<PersonKey, 'ssoCaid' | 'weid'> & Partial<PersonKey>): Promise<Person> {
  const person = personIn(await remote.person({ caid: known.ssoCaid, weid: known.weid }), known);
  if (!person) throw new DataError('The service has answered with nobody.');
  return person;
}
