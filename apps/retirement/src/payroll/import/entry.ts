import { isEmptyObject, pickBy } from 'es-toolkit';
import { amountForInput, enteredAmount } from '../../shared/amounts';
import type { EntryChange, ImportedEmployee } from '../../shared/contribution-records';

/** The values of an employee's fields, by the names of the fields. */
export type EnteredFigures = Record<string, string>;

const wages = ['salary', 'hours', 'socSecWages'] as const;

export function enteredFiguresOf(employee: ImportedEmployee): EnteredFigures {
  const { contributions = [], loans = [] } = employee;
  const figures: EnteredFigures = {};
  for (const name of wages) figures[name] = amountForInput(employee[name]);
  for (const { contributionCode, amount } of contributions)
    figures[`contribution-${contributionCode}`] = amountForInput(amount);
  for (const { loanColumn, loanNumber, loanAmount } of loans) {
    figures[`loanNumber-${loanColumn}`] = `${loanNumber ?? ''}`;
    figures[`loanAmount-${loanColumn}`] = amountForInput(loanAmount);
  }
  return figures;
}

/**
 * Returns only the changed values. An emptied field is sent as 0. A field that is empty because the
 * user may not see its value isn't sent.
 */
export function changeOf(employee: ImportedEmployee, entered: EnteredFigures): EntryChange {
  const { contributions = [], loans = [] } = employee;
  const initialFigures = enteredFiguresOf(employee);
  const isChanged = (name: string) => entered[name]!.trim() !== initialFigures[name];
  const amountIn = (name: string) => Number(enteredAmount(entered[name]!) ?? 0);
  const changedWages = wages.filter(isChanged).map((name) => [name, amountIn(name)]);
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
      ...(isChanged(number) && { loanNumber: Number(entered[number]) }),
      ...(isChanged(amount) && { loanAmount: amountIn(amount) }),
    };
  });
  return {
    ...Object.fromEntries(changedWages),
    ...(changedContributions.length > 0 && { contributions: changedContributions }),
    ...(changedLoans.length > 0 && { loans: changedLoans }),
  };
}

export interface EntryCorrection {
  employeeNumber: number;
  change: EntryChange;
}
/**
 * Returns the changes that restore the values of `formerEmployees`. Values that were missing then
 * are left out, as the service may know them now.
 */
export function correctionsIn(
  formerEmployees: readonly ImportedEmployee[],
  currentEmployees: readonly ImportedEmployee[] = [],
): EntryCorrection[] {
  const corrections: EntryCorrection[] = [];
  for (const employee of currentEmployees) {
    const { employeeNumber } = employee;
    const former = formerEmployees.find((one) => one.employeeNumber === employeeNumber);
    if (!former) continue;
    const formerFigures = pickBy(enteredFiguresOf(former), Boolean) as EnteredFigures;
    const change = changeOf(employee, { ...enteredFiguresOf(employee), ...formerFigures });
    if (!isEmptyObject(change)) corrections.push({ employeeNumber, change });
  }
  return corrections;
}
