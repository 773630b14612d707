import { isEmptyObject, pickBy } from 'es-toolkit';
import { asTyped, typedAmount } from '../../shared/amounts';
import type { EntryChange, ImportedEmployee } from '../../shared/contribution-records';

/** The fields of one person, by their names. */
export type Typed = Record<string, string>;

const wages = ['salary', 'hours', 'socSecWages'] as const;

export const typedOf = ({ contributions = [], loans = [], ...employee }: ImportedEmployee): Typed => ({
  ...Object.fromEntries(wages.map((name) => [name, asTyped(employee[name])])),
  ...Object.fromEntries(contributions.map(({ contributionCode, amount }) => [`contribution-${contributionCode}`, asTyped(amount)])),
  ...Object.fromEntries(
    loans.flatMap(({ loanColumn, loanNumber, loanAmount }) => [
      [`loanNumber-${loanColumn}`, `${loanNumber ?? ''}`],
      [`loanAmount-${loanColumn}`, asTyped(loanAmount)],
    ]),
  ),
});

/** Only what somebody has changed: what is emptied is 0. A blank empties nothing that they may not see. */
export function changeOf(employee: ImportedEmployee, typed: Typed): EntryChange {
  const { contributions = [], loans = [] } = employee;
  const start = typedOf(employee);
  const isChanged = (name: string) => typed[name]!.trim() !== start[name];
  const amountIn = (name: string) => Number(typedAmount(typed[name]!) ?? 0);
  const changedContributions = contributions
    .filter(({ contributionCode }) => isChanged(`contribution-${contributionCode}`))
    .map(({ contributionCode }) => ({ contributionCode, amount: amountIn(`contribution-${contributionCode}`) }));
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

/** What makes people as they were `before`, by their numbers. What was missing then may be known by now. */
export const correctionsIn = (
  before: readonly ImportedEmployee[],
  now: readonly ImportedEmployee[] = [],
): (readonly [employeeNumber: number, change: EntryChange])[] =>
  now.flatMap((employee) => {
    const former = before.find(({ employeeNumber }) => employeeNumber === employee.employeeNumber);
    const change = former ? changeOf(employee, { ...typedOf(employee), ...(pickBy(typedOf(former), Boolean) as Typed) }) : {};
    return isEmptyObject(change) ? [] : [[employee.employeeNumber, change] as const];
  });
