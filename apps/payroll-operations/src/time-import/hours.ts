import { asSearchText } from '@vandrel/core/search-text';
import { BigDecimal } from '@vandrel/framework/big-decimal';
import type { RowFault } from '@vandrel/framework/row-import';
import { limitsOf, minuteToDecimal, readEntry, sum } from '@vandrel/payroll/figures';
import type { ImportPreviewCheck, ImportPreviewPayComponent, PreviewTable } from '@vandrel/payroll/records';
import { countBy, memoize } from 'es-toolkit';
import type { Key } from './texts/en';

/** In which field of a check's line the figures of a column stand. */
export const fieldByMeasure = { HOURS: 'hours', UNITS: 'units', AMOUNT: 'overrideAmount' } as const;

/** Files have "$250.00" and "7:30", too. */
export const readPay = ({ measure, value }: ImportPreviewPayComponent) =>
  readEntry(limitsOf(fieldByMeasure[measure]), minuteToDecimal(value ?? ''));

/** What is no number counts for nothing. */
export const totalOf = (check: ImportPreviewCheck, measure: ImportPreviewPayComponent['measure']): BigDecimal =>
  sum(check.payComponents.map((one) => (one.measure === measure && readPay(one).figure) || BigDecimal.ZERO));

/** By person, how often they are in the list: the list is the same one for all its rows. */
const timesIn = memoize((checks: readonly ImportPreviewCheck[]) => countBy(checks, ({ worker }) => worker?.id ?? ''), {
  cache: new WeakMap() as unknown as Map<readonly ImportPreviewCheck[], Record<string, number>>,
});

const fault = (field: string, text: Key, ...args: unknown[]): RowFault => ({ field, text, args });

export const workerField = 'worker';
export const isSalaried = ({ isSalary, worker }: ImportPreviewCheck): boolean => isSalary || worker?.paidBy === 'SALARY';

/** No pay period is longer. */
const hoursOfAMonth = 31 * 24;

interface Limits extends Partial<Pick<PreviewTable, 'mostHours'>> {
  /** As in pay entry, amounts take the right to it. */
  canEnterPay: boolean;
}

/** What has to be corrected before these hours can be paid. */
export function faultsOf(check: ImportPreviewCheck, checks: readonly ImportPreviewCheck[], limits: Limits): RowFault[] {
  const { worker } = check;
  const { mostHours = hoursOfAMonth, canEnterPay } = limits;
  const isTooLong = (hours: BigDecimal | undefined) => hours?.isGreaterThan(new BigDecimal(mostHours));
  const faults: RowFault[] = [];
  if (!worker) faults.push(fault(workerField, 'timeImport.fault.worker'));
  else if (timesIn(checks)[worker.id]! > 1) faults.push(fault(workerField, 'timeImport.fault.twice'));
  for (const one of check.payComponents) {
    const { figure, fault: kind } = readPay(one);
    const isByHour = one.measure === 'HOURS';
    if (kind === 'number') faults.push(fault(one.name, 'timeImport.fault.number', one.value));
    else if (isByHour && (kind || isTooLong(figure))) faults.push(fault(one.name, 'timeImport.fault.tooMany', mostHours));
    else if (kind) faults.push(fault(one.name, 'timeImport.fault.tooLarge'));
    else if (one.measure === 'AMOUNT' && figure && !canEnterPay) faults.push(fault(one.name, 'timeImport.fault.noAmounts'));
    else if (isByHour && figure && worker?.paidBy === 'UNIT') faults.push(fault(one.name, 'timeImport.fault.notByHour'));
  }
  if (faults.length > 0) return faults;
  const total = totalOf(check, 'HOURS');
  const [first] = check.payComponents.filter(({ measure }) => measure === 'HOURS');
  if (isTooLong(total)) return [fault(first!.name, 'timeImport.fault.tooMany', mostHours)];
  // Some of them may take back what was paid before, but nobody is paid less than nothing.
  if (total.isLessThan(BigDecimal.ZERO) && !isSalaried(check)) return [fault(first!.name, 'timeImport.fault.negative')];
  return [];
}

/** "Brandt, Tomas" is Tomas Brandt. */
const wordsOf = (name: string) =>
  asSearchText(name)
    .split(/[\s,]+/)
    .filter(Boolean)
    .toSorted()
    .join(' ');

/** What the file calls somebody who is called otherwise here. Some files only have numbers. */
export function differingNameInFile({ writtenName, worker }: ImportPreviewCheck): string | undefined {
  if (!worker || writtenName === worker.refNbr) return undefined;
  return wordsOf(writtenName) === wordsOf(worker.workerName) ? undefined : writtenName;
}
