import type { Company, Person, World } from '@vandrel/sandbox/world';
import { kebabCase, upperFirst } from 'es-toolkit';

/** Returns the values that are filled in for the reader of a form, by the id of the field. */
export function personalValues(
  world: World,
  company: Company,
  person: Person,
): Readonly<Record<string, string | undefined>> {
  const people = world.book('people', company);
  const facts = people.factsOf(person);
  const { firstName, lastName } = people.namesOn(person, people.today);
  const { home, post } = people.historyOf(person).valuesOn(people.today).addresses;
  const supervisor = people.supervisorOf(person);
  const location = world.book('company', company).places.locationOf(person);
  const { type, rate } = person.pay;
  const isSalaried = type === 'salary';
  const hireDate = facts.hireDate && dayText(facts.hireDate);
  return {
    FIRST_NAME: firstName,
    LAST_NAME: lastName,
    FULL_NAME: `${firstName} ${lastName}`,
    FIRST_NAME_TO_GO_BY: facts.preferredFirstName ?? firstName,
    LAST_NAME_TO_GO_BY: facts.preferredLastName ?? lastName,
    ADDRESS_LINE_1: home?.addressLine1,
    ADDRESS_LINE_2: home?.addressLine2,
    CITY: home?.city,
    STATE_PROVINCE: home?.state,
    ZIP_POSTAL_CODE: home?.postalCode?.replace(/^(\d{5})(\d{4})$/, '$1-$2'),
    COUNTRY: home && 'United States',
    PO_BOX: post?.addressLine1,
    EMPLOYEE_ID: person.employeeNumber,
    FULL_TIME_PART_TIME: 'Full time',
    LOCATION: location?.locationName,
    ORGANIZATION: person.unit.name,
    POSITION: person.job,
    SUPERVISOR: supervisor && `${supervisor.firstName} ${supervisor.lastName}`,
    RECENT_HIRE_DATE: hireDate,
    ORIGINAL_HIRE_DATE: hireDate,
    PAY_FREQUENCY: payFrequencyOf(company),
    PAY_RATE_1: rate && `$${rate}`,
    PAY_RATE_1_DESC: isSalaried ? 'Salary' : 'Hourly rate',
    STANDARD_HOURS: '40',
    TAXPAYER_ID: facts.taxId,
    TAXPAYER_ID_MASKED: facts.taxId?.replace(/\d(?=(\D*\d){4})/g, 'X'),
  };
}

const payFrequencyOf = ({ pays }: Company) =>
  pays === 'BI_WEEKLY' ? 'Every two weeks' : pays && upperFirst(kebabCase(pays));

/** Returns a day as "Mar 05, 2026". */
export const dayText = (day: string): string =>
  new Date(`${day}T00:00Z`).toLocaleDateString('en-US', {
    month: 'short',
    day: '2-digit',
    year: 'numeric',
    timeZone: 'UTC',
  });
