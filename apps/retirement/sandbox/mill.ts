import type { CensusDetails } from './details';

const person = (details: CensusDetails & { taxPayerId: string }): CensusDetails => ({
  displayId: details.taxPayerId.slice(-4),
  excludeType: 'NONE',
  wageEarnerType: 'HOURLY',
  hceTypeCurrentYear: 1,
  keyTypeCurrentYear: 1,
  hceTypePriorYear: 1,
  keyTypePriorYear: 1,
  ...details,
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
    person({
      firstName: 'Astrid',
      lastName: 'Falk',
      taxPayerId: '987-65-8101',
      dateOfBirth: '1968-04-11',
      hireDate: '2009-03-02',
      wageEarnerType: 'SALARIED',
      hceTypeCurrentYear: 3,
      keyTypeCurrentYear: 3,
      hceTypePriorYear: 3,
      keyTypePriorYear: 3,
    }),
    person({
      firstName: 'Emre',
      lastName: 'Yildiz',
      taxPayerId: '987-65-8102',
      dateOfBirth: '1984-09-27',
      hireDate: '2016-08-15',
    }),
    person({
      firstName: 'Rosalie',
      lastName: 'Okonkwo',
      taxPayerId: '987-65-8103',
      dateOfBirth: '1991-12-05',
      hireDate: '2021-05-03',
    }),
    // He has only one name.
    person({
      firstName: 'Sukarno',
      lastName: '',
      taxPayerId: '987-65-8105',
      dateOfBirth: '1979-08-17',
      hireDate: '2019-09-02',
    }),
    // Her termination date is missing.
    person({
      firstName: 'Wanda',
      lastName: 'Petrov',
      taxPayerId: '987-65-8104',
      dateOfBirth: '1959-01-30',
      hireDate: '2001-10-01',
      employmentStatus: 'TERMINATED',
    }),
  ],
} as const satisfies { employer: object; people: readonly CensusDetails[] };
