import { initials, lastNameFirst, standardFormatName } from '@vandrel/core/person-name';
import { compact, isNotNil, pickBy } from 'es-toolkit';
import type {
  PersonName,
  PersonResource,
  Phone,
  UserCommunication,
  WorkerCommunication,
  WorkerEmail,
  WorkerResource,
} from '../records/records';

/** How all applications name a person whom they open. */
export interface PersonKey {
  /** The `caid` of the company. */
  ssoCaid: string;
  /** The company's account number, as people write it. */
  clientId: string;
  /** Somebody who only signs in has their `ssoGuid` here, and as the `workerId`. */
  weid: string;
  workerId: string;
  ssoGuid?: string;
}

/** As records have them: the legal names, and those that somebody goes by. */
export interface NameParts {
  companyName?: string;
  firstName?: string;
  lastName?: string;
  displayFirstName?: string;
  displayLastName?: string;
  preferredFirstName?: string;
  preferredLastName?: string;
}

interface NameOptions {
  /** "last": "Alvarez, Marisol", as lists that are sorted by it show it. */
  order?: 'first' | 'last';
  /** False: the legal name. */
  preferred?: boolean;
}

const partsOf = (names: NameParts, preferred = true) => ({
  first: (preferred && (names.displayFirstName || names.preferredFirstName)) || names.firstName,
  last: (preferred && (names.displayLastName || names.preferredLastName)) || names.lastName,
});

/** A contractor that is a company goes by the company's name. */
export function nameOf(names: NameParts, { order = 'first', preferred }: NameOptions = {}): string {
  const { first, last } = partsOf(names, preferred);
  return names.companyName || (order === 'first' ? standardFormatName(first, last) : lastNameFirst(last, first));
}

/** By which texts call somebody: "Share with Marisol". */
export const callNameOf = (names: NameParts): string => names.companyName || (partsOf(names).first ?? '');

/** Where there is no picture. */
export function initialsOf(names: NameParts): string {
  const { first, last } = partsOf(names);
  return (names.companyName ? initials(names.companyName) : initials(first, last)).toUpperCase();
}

/** Somebody of a company, as lists and headers show them. */
export interface Person {
  key: PersonKey;
  names: NameParts;
  /** Left out for somebody who only signs in. */
  worker?: WorkerResource;
  photoId?: string;
  /** Of their account in the portal. */
  contact: { phone?: string; email?: string };
}

/** Also where their type says which kind. */
export const isContractor = ({ workerType }: { workerType?: string }): boolean => workerType?.endsWith('CONTRACTOR') ?? false;

/** Whichever way a service says them. */
export const namesIn = ({ givenName: firstName, familyName: lastName, ...names }: PersonName = {}): NameParts => ({
  firstName,
  lastName,
  ...pickBy(names, isNotNil),
});

/** Nobody for an answer that names nobody. Not every service repeats what is `known` to whoever asks it. */
export function personIn(resource: PersonResource | null | undefined, known: Partial<PersonKey> = {}): Person | undefined {
  const { caid = known.ssoCaid ?? '', worker, user } = resource ?? {};
  const id = worker?.weid ?? (worker && known.weid) ?? user?.ueid;
  if (id === undefined) return undefined;
  return {
    key: {
      ssoCaid: caid,
      clientId: known.clientId ?? '',
      weid: id,
      workerId: worker?.workerId ?? known.workerId ?? id,
      ssoGuid: user?.ueid ?? known.ssoGuid,
    },
    names: {
      ...(worker ? namesIn(worker.name) : namesIn({ firstName: user?.firstName, lastName: user?.lastName, ...user?.name })),
      companyName: worker?.companyContractor ? worker.companyName : undefined,
    },
    worker,
    photoId: worker?.photoId ?? user?.photoId,
    contact: contactIn(user?.communication),
  };
}

const contactIn = ({ telecom, email }: UserCommunication = {}): Person['contact'] => ({
  phone: digitsOf(telecom?.primary ?? telecom?.secondary),
  email: email?.primary?.emailAddress,
});

export const emailsIn = ({ email }: Pick<WorkerCommunication, 'email'> = {}): WorkerEmail[] => compact(Object.values(email ?? {}));

/** Without its extension. */
export const digitsOf = (phone: Partial<Phone> | null | undefined): string | undefined =>
  `${phone?.cityCode ?? ''}${phone?.subscriber ?? ''}` || undefined;
