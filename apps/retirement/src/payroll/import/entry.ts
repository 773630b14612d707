import { isEmptyObject, pickBy } from 'es-toolkit';
import { amountForInput, enteredAmount } from '../../shared/amounts';
import type { EntryChange, ImportedEmployee } from '../../shared/contribution-records';

/** The values of an employee's fields, by the names of the fields. */
export type EnteredFigures = Record<string, string>;

const wages = ['salary', 'hours', 'socSecWages'] as const;

export const enteredFiguresOf = ({
  contributions = [],
  loans = [],
  ...employee
}: ImportedEmployee): EnteredFigures => ({
  ...Object.fromEntries(wages.map((name) => [name, amountForInput(employee[name])])),
  ...Object.fromEntries(
    contributions.map(({ contributionCode, amount }) => [
      `contribution-${contributionCode}`,
      amountForInput(amount),
    ]),
  ),
  ...Object.fromEntries(
    loans.flatMap(({ loanColumn, loanNumber, loanAmount }) => [
      [`loanNumber-${loanColumn}`, `${loanNumber ?? ''}`],
      [`loanAmount-${loanColumn}`, amountForInput(loanAmount)],
    ]),
  ),
});

/**
 * Returns only the changed values. An emptied field is sent as 0. A field that is empty because the
 * user may not see its value isn't sent.
 */
export function changeOf(employee: ImportedEmployee, typed: EnteredFigures): EntryChange {
  const { contributions = [], loans = [] } = employee;
  const start = enteredFiguresOf(employee);
  const isChanged = (name: string) => typed[name]!.trim() !== start[name];
  const amountIn = (name: string) => Number(enteredAmount(typed[name]!) ?? 0);
  const changedContributions = contributions
    .filter(({ contributionCode }) => isChanged(`contribution-${contributionCode}`))
    .map(({ contributionCode }) => ({
      contributionCode,
      amount: amountIn(`contribution-${contributionCode}`),
    }));
  const changedLoans = loans.flatMap(({ loanColumn }) => {
    const number = `loanNumber-${loanColumn}`;
    const amount = `loanAmount-${loanColumn}`;
    if (!isChanged(number) && !isChanged(amount)) return [];
    return {
      loanColumn,
      ...(isChanged(number) && { loanNumber: Number(typed[number]) }),
      ...(isChanged(amount) && { loanAmount: amountIn(amount) }),
    };
  });
  return {
    ...Object.fromEntries(wages.filter(isChanged).map((name) => [name, amountIn(name)])),
    ...(changedContributions.length > 0 && { contributions: changedContributions }),
    ...(changedLoans.length > 0 && { loans: changedLoans }),
  };
}

/**
 * Returns the changes that restore the values in `before`, by employee number. Values that were
 * missing then are left out, as the service may know them now.
 */
export const correctionsIn = (
  before: readonly ImportedEmployee[],
  now: readonly ImportedEmployee[] = [],
): (readonly [employeeNumber: number, change: EntryChange])[] =>
  now.flatMap((employee) => {
    const former = before.find(({ employeeNumber }) => employeeNumber === employee.employeeNumber);
    const change = former
      ? changeOf(employee, {
          ...enteredFiguresOf(employee),
          ...(pickBy(enteredFiguresOf(former), Boolean) as EnteredFigures),
        })
      : {};
    return isEmptyObject(change) ? [] : [[employee.employeeNumber, change] as const];
  });
