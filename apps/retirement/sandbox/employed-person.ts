import type { Books, Company, Person, World } from '@vandrel/sandbox/world';
import { omit, pick, pickBy } from 'es-toolkit';
import { employmentStatuses, hceTypes, keyTypes } from '../src/shared/codes';
import { type CensusDetails, maskTaxId, withoutEmpty } from './details';

/** The classification of an employee for one plan year. */
export interface PlanYearClasses {
  hceType?: CensusDetails['hceTypeCurrentYear'];
  keyType?: CensusDetails['keyTypeCurrentYear'];
  groupNumber?: number;
}

const { ACTIVE, INACTIVE, TERMINATED } = employmentStatuses;
/** Employees on leave stay active in the plan. */
const statuses: Readonly<Record<Person['status'], CensusDetails['employmentStatus']>> = {
  active: ACTIVE,
  'on leave': ACTIVE,
  'on family leave': ACTIVE,
  'to begin': ACTIVE,
  moved: INACTIVE,
  left: TERMINATED,
};

/**
 * The first one is a co-owner of the bakery, and the second one is a co-owner of the catering
 * company.
 */
const owners: readonly string[] = ['W1001', 'W1027'];
const numberOf = ({ weid }: Person) => Number(weid.slice(1));

/**
 * An employee of a company that the portal knows. Data that the company and the plan share is
 * stored in the company's records.
 */
export class EmployedPerson {
  private readonly people: Books['people'];

  constructor(
    readonly person: Person,
    company: Company,
    world: World,
  ) {
    this.people = world.book('people', company);
  }

  get details(): CensusDetails {
    const { communication } = this.facts;
    const { home } = this.people.historyOf(this.person).valuesOn(this.people.today).addresses;
    const phone = communication.telecom?.find(({ usageType }) => usageType === 'HOME');
    return withoutEmpty({
      ...this.standing,
      ...pick(home ?? {}, ['addressLine1', 'addressLine2', 'city', 'state', 'postalCode']),
      homeEmailAddress: Object.values(communication.email ?? []).find(
        ({ usageType }) => usageType === 'HOME',
      )?.emailAddress,
      ...(phone && { phoneCountryCode: '1', phoneNumber: `${phone.cityCode}${phone.subscriber}` }),
    });
  }
  /** The data from the company's records, without contact details. */
  get standing(): CensusDetails {
    const { weid, employeeNumber, firstName, lastName, pay, status } = this.person;
    const { middleName, birthDate, hireDate, lastDay, taxId } = this.facts;
    return withoutEmpty({
      bisId: weid,
      employmentStatus: statuses[status],
      firstName,
      middleName,
      lastName,
      hireDate,
      dateOfBirth: birthDate,
      displayId: employeeNumber,
      terminationDate: lastDay,
      taxPayerId: taxId,
      excludeType: numberOf(this.person) % 40 === 11 ? 'UNION' : 'NONE',
      wageEarnerType: pay.type === 'salary' ? 'SALARIED' : 'HOURLY',
    });
  }

  /** The classification for the first year. Some employees of large companies have none. */
  get firstYear(): PlanYearClasses {
    const number = numberOf(this.person);
    const { weid, pay } = this.person;
    if (number >= 10_000 && number % 50 === 7) return {};
    if (owners.includes(weid))
      return { hceType: hceTypes.OWNER, keyType: keyTypes.FIVE_PERCENT_OWNER, groupNumber: 1 };
    return {
      hceType: hceTypes.NON_HCE,
      keyType: keyTypes.NON_KEY,
      groupNumber: pay.type === 'salary' ? 2 : 3,
    };
  }

  /** Saves a change in the company's records. Returns the part that only the plan stores. */
  saveInCompany(change: CensusDetails): CensusDetails {
    const { dateOfBirth, hireDate, taxPayerId } = change;
    const names = pickBy(pick(change, ['firstName', 'lastName']), Boolean);
    if (Object.keys(names).length > 0) this.people.rename(this.person, this.people.today, names);
    if ('middleName' in change) this.facts.middleName = change.middleName;
    if (dateOfBirth) this.facts.birthDate = dateOfBirth;
    if (hireDate) this.facts.hireDate = hireDate;
    if (taxPayerId) {
      this.facts.taxId = taxPayerId;
      this.person.taxId = maskTaxId(taxPayerId);
    }
    return omit(change, [
      'firstName',
      'middleName',
      'lastName',
      'dateOfBirth',
      'hireDate',
      'taxPayerId',
    ]);
  }

  private get facts() {
    return this.people.factsOf(this.person);
  }
}
