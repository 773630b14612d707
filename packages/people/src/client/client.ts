import { idsAsStrings, record, rows, textsInUserLanguage } from '@vandrel/framework/answers';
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
    /** Users who aren't employees are found by their `ueid`. */
    person: record(get<PersonResource>()('/party-rem/companies/:caid/people?weid=:weid')),
  },
  { ...textsInUserLanguage, ...idsAsStrings },
);

/** Returns those of the companies whose people the user may see. */
export const loadDirectoryCompanies = (caids: readonly string[]): Promise<DirectoryCompany[]> =>
  remote.companies({ caids });

interface Company {
  caid: string;
  displayId: string;
}

/** Returns all people of several companies, including former and future employees. */
export async function loadPeople(companies: readonly Company[]): Promise<Person[]> {
  const resources = await remote.people({ caids: companies.map(({ caid }) => caid) });
  const clientIds = new Map(companies.map(({ caid, displayId }) => [caid, displayId]));
  const people = resources.map((resource) =>
    personIn(resource, { clientId: clientIds.get(resource.caid) }),
  );
  return compact(people);
}

/**
 * Returns the user's employee record at a company. Rejects with the status 404 if they don't work
 * there.
 */
export const loadOwnWorker = (caid: string): Promise<OwnWorker> => remote.own({ caid });

/** Returns a person. Rejects with the status 404 if the company doesn't have them any more. */
export async function loadPerson(
  knownKey: Pick<PersonKey, 'ssoCaid' | 'weid'> & Partial<PersonKey>,
): Promise<Person> {
  const resource = await remote.person({ caid: knownKey.ssoCaid, weid: knownKey.weid });
  const person = personIn(resource, knownKey);
  if (!person) throw new DataError('The service has answered with nobody.');
  return person;
}
