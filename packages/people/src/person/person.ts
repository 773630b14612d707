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

/** Identifies a person. All applications use it to open somebody's record. */
export interface PersonKey {
  /** The `caid` of the company. */
  ssoCaid: string;
  /** The company's account number, as it is shown to users. */
  clientId: string;
  /** For a user who isn't an employee, this and the `workerId` are their `ssoGuid`. */
  weid: string;
  workerId: string;
  ssoGuid?: string;
}

/** The names in a record: the legal ones, and those by which the person wants to be called. */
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
  /**
   * "last" puts the last name first, as in "Alvarez, Marisol". Used in lists that are sorted by
   * last name.
   */
  order?: 'first' | 'last';
  /** False returns the legal name. */
  preferred?: boolean;
}

const partsOf = (names: NameParts, preferred = true) => ({
  first: (preferred && (names.displayFirstName || names.preferredFirstName)) || names.firstName,
  last: (preferred && (names.displayLastName || names.preferredLastName)) || names.lastName,
});

/** Returns a person's full name. For a contractor that is a company, returns the company's name. */
export function nameOf(names: NameParts, { order = 'first', preferred }: NameOptions = {}): string {
  const { first, last } = partsOf(names, preferred);
  return (
    names.companyName ||
    (order === 'first' ? standardFormatName(first, last) : lastNameFirst(last, first))
  );
}

/** Returns the name for texts such as "Share with Marisol". */
export const callNameOf = (names: NameParts): string =>
  names.companyName || (partsOf(names).first ?? '');

/** Returns the initials that are shown if there is no picture. */
export function initialsOf(names: NameParts): string {
  const { first, last } = partsOf(names);
  return (names.companyName ? initials(names.companyName) : initials(first, last)).toUpperCase();
}

/** A person at a company, with the data that lists and headers show. */
export interface Person {
  key: PersonKey;
  names: NameParts;
  /** Missing for users who aren't employees. */
  worker?: WorkerResource;
  photoId?: string;
  /** The phone number and email address of their account in the portal. */
  contact: { phone?: string; email?: string };
}

/** Also true if the type contains the kind of contractor. */
export const isContractor = ({ workerType }: { workerType?: string }): boolean =>
  workerType?.endsWith('CONTRACTOR') ?? false;

/** Converts the names in a response to one format. Some services name the members differently. */
export const namesIn = ({
  givenName: firstName,
  familyName: lastName,
  ...names
}: PersonName = {}): NameParts => ({
  firstName,
  lastName,
  ...pickBy(names, isNotNil),
});

/**
 * Returns undefined if the response contains no person. `knownKey` provides ids that some services
 * don't repeat in the response.
 */
export function personIn(
  resource: PersonResource | null | undefined,
  knownKey: Partial<PersonKey> = {},
): Person | undefined {
  const { caid = knownKey.ssoCaid ?? '', worker, user } = resource ?? {};
  const workerWeid = worker && (worker.weid ?? knownKey.weid);
  const id = workerWeid ?? user?.ueid;
  if (id === undefined) return undefined;
  const userNames = { firstName: user?.firstName, lastName: user?.lastName, ...user?.name };
  return {
    key: {
      ssoCaid: caid,
      clientId: knownKey.clientId ?? '',
      weid: id,
      workerId: worker?.workerId ?? knownKey.workerId ?? id,
      ssoGuid: user?.ueid ?? knownKey.ssoGuid,
    },
    names: {
      ...namesIn(worker ? worker.name : userNames),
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

export const emailsIn = ({ email }: Pick<WorkerCommunication, 'email'> = {}): WorkerEmail[] =>
  compact(Object.values(email ?? {}));

/** Returns the phone number without its extension. */
export const digitsOf = (phone: Partial<Phone> | null | undefined): string | undefined =>
  `${phone?.cityCode ?? ''}${phone?.subscriber ?? ''}` || undefined;
