import { provide } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { expect, test } from 'vitest';
import { doubtsOf, isYearBefore } from './doubts';

test.each([
  [{ pay: { amount: '24.50', per: 'HOUR' }, birthDate: '1990-05-17', hireDate: '2027-01-04' }, ''],
  [{ pay: { amount: '2450', per: 'HOUR' } }, '$2,450.00 people.add.per.HOUR'],
  [{ workerType: 'CONTRACTOR', pay: { amount: '2450', per: 'HOUR' } }, ''],
  [{ birthDate: '2026-05-17', hireDate: '2072-01-04' }, 'people.add.firstDay: Jan 4, 2072'],
  [{ birthDate: '2026-05-17', hireDate: '2027-01-04' }, 'people.personal.birthday: May 17, 2026'],
  [{ birthDate: '1885-05-17' }, 'people.personal.birthday: May 17, 1885'],
  [{ effectiveDate: '2072-01-04' }, 'people.approval.from: Jan 4, 2072'],
  [{ effectiveDate: '2027-03-01' }, ''],
  // Who turns 14 by then may begin; who has long been there is in the file of a company that is set up.
  [{ birthDate: '2013-03-01', hireDate: '2027-03-01' }, ''],
  [{ birthDate: '1950-03-01', hireDate: '1971-03-01' }, ''],
] as const)('slips in what is typed of somebody new: %j', (typed, doubts) => {
  provide(LocaleService, { getLocaleId: () => 'en', text: (key: string) => key } as LocaleService);
  expect(doubtsOf({ workerType: 'EMPLOYEE', ...typed }, '2026-12-24')).toBe(doubts);
});

test.each([
  ['2026-01-11', '2027-01-04', true],
  ['2026-01-11', '2026-12-20', true],
  ['2026-02-28', '2027-01-04', true],
  ['2026-06-01', '2027-01-04', false],
  ['2025-10-01', '2026-09-15', false],
  ['2027-01-11', '2027-01-04', false],
  [undefined, '2027-01-04', false],
])('%s, entered on %s, has the year before: %s', (day, now, expected) => expect(isYearBefore(day, now)).toBe(expected));
