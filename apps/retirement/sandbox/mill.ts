import type { CensusDetails } from './details';

const person = (
  [firstName, lastName, taxPayerId]: [string, string, string],
  [dateOfBirth, hireDate]: [string, string],
  more: CensusDetails = {},
): CensusDetails => ({
  firstName,
  lastName,
  taxPayerId,
  dateOfBirth,
  hireDate,
  displayId: taxPayerId.slice(-4),
  excludeType: 'NONE',
  wageEarnerType: 'HOURLY',
  hceTypeCurrentYear: 1,
  keyTypeCurrentYear: 1,
  hceTypePriorYear: 1,
  keyTypePriorYear: 1,
  ...more,
});

/**
 * A company with the same owners as the bakery. Another firm does its payroll, so only the plan
 * knows its employees.
 */
export const mill = {
  employer: {
    companyId: 70931,
    companyName: 'Finch Hollow Mill',
    clientPrNumber: '0093 6620',
    isNpr: true,
  },
  people: [
    person(['Astrid', 'Falk', '987-65-8101'], ['1968-04-11', '2009-03-02'], {
      wageEarnerType: 'SALARIED',
      hceTypeCurrentYear: 3,
      keyTypeCurrentYear: 3,
      hceTypePriorYear: 3,
      keyTypePriorYear: 3,
    }),
    person(['Emre', 'Yildiz', '987-65-8102'], ['1984-09-27', '2016-08-15']),
    person(['Rosalie', 'Okonkwo', '987-65-8103'], ['1991-12-05', '2021-05-03']),
    // He has only one name.
    person(['Sukarno', '', '987-65-8105'], ['1979-08-17', '2019-09-02']),
    // Her termination date is missing.
    person(['Wanda', 'Petrov', '987-65-8104'], ['1959-01-30', '2001-10-01'], {
      employmentStatus: 'TERMINATED',
    }),
  ],
} as const satisfies { employer: object; people: readonly CensusDetails[] };
