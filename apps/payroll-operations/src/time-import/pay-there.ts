import { BigDecimal } from '@vandrel/framework/big-decimal';
import { isHidden } from '@vandrel/framework/rights';
import { figureOf, isNonZero, sum } from '@vandrel/payroll/figures';
import type { PayComponentRecord, PreviewPayComponent } from '@vandrel/payroll/records';
import { type PayrollKey, payrollService } from '@vandrel/payroll/service';
import { compact, groupBy } from 'es-toolkit';
import { fieldOf, readPay } from './hours';
import { takesHours, usualPay } from './save-hours';

type Measure = PreviewPayComponent['measure'];

/** What somebody has in the payroll already for one earning. */
export interface PayThere {
  pk: string;
  cltPcId: string;
  name: string;
  lines: readonly PayComponentRecord[];
}

export const figureThere = ({ lines }: Pick<PayThere, 'lines'>, measure: Measure) =>
  sum(compact(lines.map((line) => figureOf(line[fieldOf[measure]]))));

/** Not only another figure: a second line of the earning goes, too, and so does what makes it pay otherwise, such as a rate for this check. */
export function isReplaced(there: PayThere, pay: PreviewPayComponent): boolean {
  const field = fieldOf[pay.measure];
  const own = Object.entries({ ...usualPay, [field]: null }).flatMap(([key, usual]) => {
    const name = key as keyof typeof usualPay;
    return there.lines.filter((line) => !isHidden(line, name) && (line[name] ?? usual) !== usual).map(() => name);
  });
  return (
    own.some((name) => name !== field) || own.length > 1 || !figureThere(there, pay.measure).equals(readPay(pay).figure ?? BigDecimal.ZERO)
  );
}

/** On the checks to which a file’s hours go. A salary is what it is, whatever hours there are. */
export async function readPayThere(key: PayrollKey): Promise<PayThere[]> {
  const paid = (await payrollService.payees(key)).filter(({ worker, totals }) => worker && totals?.checkCount);
  const salaried = new Set(paid.filter(({ workerPayType }) => workerPayType === 'SALARY').map(({ pk }) => pk));
  const payees = paid.length > 0 ? await payrollService.checks(key, { pks: paid.map(({ pk }) => pk) }) : [];
  return payees.flatMap(({ pk, checks }) => {
    const measures: Measure[] = salaried.has(pk) ? ['UNITS', 'AMOUNT'] : ['HOURS', 'UNITS', 'AMOUNT'];
    const lines = (checks ?? []).filter(takesHours).flatMap(({ payComponents }) => payComponents);
    return Object.entries(groupBy(lines, ({ clientPayCompId }) => clientPayCompId)).flatMap(([cltPcId, own]) =>
      measures.some((measure) => isNonZero(figureThere({ lines: own }, measure))) ? { pk, cltPcId, name: own[0]!.name, lines: own } : [],
    );
  });
}
