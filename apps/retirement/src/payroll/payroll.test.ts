import { expect, test } from 'vitest';
import { enteredAmount, sumOf } from '../shared/amounts';
import type { ImportedEmployee } from '../shared/contribution-records';
import { checkDatesFrom, isLate } from './check-date';
import { loanColumnsOf } from './import/columns';
import { changeOf, enteredFiguresOf } from './import/entry';
import { withdrawnFor } from './sums';
import { isOpen } from './years';

test.each([
  ['2026-12-25', undefined, { min: '2025-01-01', max: '2027-01-24' }],
  ['2026-12-25', '2026-04-01', { min: '2026-04-01', max: '2027-01-24' }],
  ['2026-12-25', '2027-01-01', { min: '2027-01-01', max: '2027-01-31' }],
])(
  'On %s, a plan that takes contributions from %s accepts the right range of check dates',
  (today, start, dates) => {
    expect(checkDatesFrom(today, start)).toEqual(dates);
  },
);

test('Only payrolls of a pooled plan are late after a number of business days', () => {
  // A Friday. The next two dates are the second Tuesday and Wednesday after it.
  const payday = '2026-12-04';
  expect(isLate(payday, { isPEP: true, today: '2026-12-15' })).toBe(false);
  expect(isLate(payday, { isPEP: true, today: '2026-12-16' })).toBe(true);
  expect(isLate(payday, { isPEP: false, today: '2026-12-31' })).toBe(false);
});

test.each([
  [2026, '2026-12-31', true],
  [2025, '2026-03-15', true],
  [2025, '2026-03-16', false],
  [2024, '2026-01-01', false],
])('The totals of %i can be corrected on %s: %s', (year, today, expected) =>
  expect(isOpen(year, today)).toBe(expected),
);

test.each([
  ['$1,250.50', '1250.50'],
  ['0', '0'],
  ['-1', undefined],
  ['1.005', undefined],
  ['1e3', undefined],
])('Checks the typed amount %s', (text, expected) => expect(enteredAmount(text)).toBe(expected));

test.each([
  {
    loanType: 'PSP',
    loanColumn: 'B',
    number: 'PSP_LOAN_NUMBER_2',
    amount: 'PSP_LOAN_PAYMENT_AMOUNT_2',
  },
  {
    loanType: 'MPP',
    loanColumn: 'A',
    number: 'MPP_LOAN_NUMBER_1',
    amount: 'MPP_LOAN_PAYMENT_AMOUNT_1',
  },
  { loanType: '401', loanColumn: 'A', number: 'LOAN_NUMBER_1', amount: 'LOAN_PAYMENT_AMOUNT_1' },
])(
  'Errors about a loan of type $loanType in column $loanColumn are shown at its own fields',
  ({ loanType, loanColumn, number, amount }) => {
    expect(loanColumnsOf({ loanType, loanColumn })).toEqual({ number, amount });
  },
);

const employee: ImportedEmployee = {
  employeeNumber: 7,
  salary: 1960.1,
  hours: 80,
  contributions: [
    { contributionCode: 'DEF', amount: 0.1 },
    { contributionCode: 'MAT', amount: 0.2 },
    { contributionCode: 'ROTH' },
  ],
  loans: [{ loanColumn: 'B', loanAmount: 10.07 }, { loanColumn: 'A' }],
};

test('Totals are exact, and missing amounts count as 0', () => {
  expect(withdrawnFor(employee)).toBe(10.37);
  expect(sumOf([0.1, 0.2, undefined])).toBe(0.3);
  expect(sumOf([])).toBe(0);
});

test('Only changed figures are sent, and emptied ones are sent as 0', () => {
  const start = enteredFiguresOf(employee);
  expect(changeOf(employee, { ...start, socSecWages: ' ' })).toEqual({});
  const entered = {
    ...start,
    hours: '',
    'contribution-ROTH': '$1,000',
    'loanNumber-B': '2',
    'loanAmount-A': '5.5',
  };
  expect(changeOf(employee, entered)).toEqual({
    hours: 0,
    contributions: [{ contributionCode: 'ROTH', amount: 1000 }],
    loans: [
      { loanColumn: 'B', loanNumber: 2 },
      { loanColumn: 'A', loanAmount: 5.5 },
    ],
  });
});
