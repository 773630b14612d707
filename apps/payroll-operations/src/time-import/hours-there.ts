import { figureOf, isNonZero } from '@vandrel/payroll/figures';
import { type PayrollKey, payrollService } from '@vandrel/payroll/service';
import { uniqBy } from 'es-toolkit';
import { takesHours } from './save-hours';

/** Somebody has hours in the payroll already, for this earning. */
interface HoursThere {
  pk: string;
  cltPcId: string;
  name: string;
}

/** On the checks to which a file’s hours go. A salary is what it is, whatever hours there are. */
export async function readHoursThere(key: PayrollKey): Promise<HoursThere[]> {
  const timed = (await payrollService.payees(key)).filter(
    ({ workerPayType, totals }) => workerPayType !== 'SALARY' && isNonZero(figureOf(totals?.hours)),
  );
  const payees = timed.length > 0 ? await payrollService.checks(key, { pks: timed.map(({ pk }) => pk) }) : [];
  return payees.flatMap(({ pk, checks }) => {
    const lines = (checks ?? []).filter(takesHours).flatMap(({ payComponents }) => payComponents);
    const timed = lines.filter(({ hours }) => isNonZero(figureOf(hours)));
    return uniqBy(timed, ({ clientPayCompId }) => clientPayCompId).map(({ clientPayCompId, name }) => ({
      pk,
      cltPcId: clientPayCompId,
      name,
    }));
  });
}
