import { figureOf, isNonZero, sum } from '@vandrel/payroll/figures';
import type { PayComponentRecord, PreviewPayComponent } from '@vandrel/payroll/records';
import { type PayrollKey, payrollService } from '@vandrel/payroll/service';
import { compact, groupBy } from 'es-toolkit';
import { fieldOf } from './hours';
import { takesHours } from './save-hours';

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
