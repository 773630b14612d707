import { asSearchText } from '@vandrel/core/search-text';
import { BigDecimal } from '@vandrel/framework/big-decimal';
import type { RowFault } from '@vandrel/framework/row-import';
import { limitsOf, minuteToDecimal, readEntry, sum } from '@vandrel/payroll/figures';
import type {
  ImportPreviewCheck,
  ImportPreviewPayComponent,
  PreviewTable,
} from '@vandrel/payroll/records';
import { countBy, memoize } from 'es-toolkit';
import type { Key } from './texts/en';

/** The field of a check's line that gets the figures of a column. */
export const fieldByMeasure = { HOURS: 'hours', UNITS: 'units', AMOUNT: 'overrideAmount' } as const;

/** Reads a figure. Files may also contain "$250.00" or "7:30". */
export const readPay = ({ measure, value }: ImportPreviewPayComponent) =>
  readEntry(limitsOf(fieldByMeasure[measure]), minuteToDecimal(value ?? ''));

/** Returns the sum. Text that isn't a number counts as zero. */
export const totalOf = (
  check: ImportPreviewCheck,
  measure: ImportPreviewPayComponent['measure'],
): BigDecimal =>
  sum(
    check.payComponents
      .filter((pay) => pay.measure === measure)
      .map((pay) => readPay(pay).figure ?? BigDecimal.ZERO),
  );

/**
 * Counts how often each employee is in the list. The result is cached, as each row of the list asks
 * for it.
 */
const entryCountsByWorkerId = memoize(
  (checks: readonly ImportPreviewCheck[]) => countBy(checks, ({ worker }) => worker?.id ?? ''),
  {
    cache: new WeakMap() as unknown as Map<readonly ImportPreviewCheck[], Record<string, number>>,
  },
);

const fault = (field: string, text: Key, ...args: unknown[]): RowFault => ({ field, text, args });

export const workerField = 'worker';
export const isSalaried = ({ isSalary, worker }: ImportPreviewCheck): boolean =>
  isSalary || worker?.paidBy === 'SALARY';

/** The hours of a month, as no pay period is longer. */
const hoursOfAMonth = 31 * 24;

interface Limits extends Partial<Pick<PreviewTable, 'mostHours'>> {
  /** Amounts can be imported only by users who may also enter them by hand. */
  canEnterPay: boolean;
}

/** Returns the errors that have to be corrected before these hours can be paid. */
export function faultsOf(
  check: ImportPreviewCheck,
  checks: readonly ImportPreviewCheck[],
  limits: Limits,
): RowFault[] {
  const { worker } = check;
  const { mostHours = hoursOfAMonth, canEnterPay } = limits;
  const isTooLong = (hours: BigDecimal | undefined) =>
    hours?.isGreaterThan(new BigDecimal(mostHours));
  const faults: RowFault[] = [];
  if (!worker) faults.push(fault(workerField, 'timeImport.fault.worker'));
  else if (entryCountsByWorkerId(checks)[worker.id]! > 1)
    faults.push(fault(workerField, 'timeImport.fault.twice'));
  for (const pay of check.payComponents) {
    const { name, measure, value } = pay;
    const { figure, fault: figureFault } = readPay(pay);
    const isByHour = measure === 'HOURS';
    if (figureFault === 'number') faults.push(fault(name, 'timeImport.fault.number', value));
    else if (isByHour && (figureFault || isTooLong(figure)))
      faults.push(fault(name, 'timeImport.fault.tooMany', mostHours));
    else if (figureFault) faults.push(fault(name, 'timeImport.fault.tooLarge'));
    else if (measure === 'AMOUNT' && figure && !canEnterPay)
      faults.push(fault(name, 'timeImport.fault.noAmounts'));
    else if (isByHour && figure && worker?.paidBy === 'UNIT')
      faults.push(fault(name, 'timeImport.fault.notByHour'));
  }
  if (faults.length > 0) return faults;
  const total = totalOf(check, 'HOURS');
  const firstHours = check.payComponents.find(({ measure }) => measure === 'HOURS');
  if (isTooLong(total)) return [fault(firstHours!.name, 'timeImport.fault.tooMany', mostHours)];
  // Single figures may be negative, to correct earlier pay. The total may not.
  if (total.isLessThan(BigDecimal.ZERO) && !isSalaried(check))
    return [fault(firstHours!.name, 'timeImport.fault.negative')];
  return [];
}

/** Returns the words of a name in a fixed order, so that "Brandt, Tomas" equals "Tomas Brandt". */
const wordsOf = (name: string) =>
  asSearchText(name)
    .split(/[\s,]+/)
    .filter(Boolean)
    .toSorted()
    .join(' ');

/**
 * Returns the name in the file if the employee has another name here. Returns `undefined` for files
 * that contain only employee numbers.
 */
export function differingNameInFile({
  writtenName,
  worker,
}: ImportPreviewCheck): string | undefined {
  if (!worker || writtenName === worker.refNbr) return undefined;
  return wordsOf(writtenName) === wordsOf(worker.workerName) ? undefined : writtenName;
}
