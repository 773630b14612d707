import { today } from '@vandrel/core/day';
import { DataError } from '@vandrel/framework/errors';
import { processedCheckService } from '@vandrel/payroll/processed-checks';
import { parseISO } from 'date-fns';

/** A payroll that can subtract the voided check, with its check date. */
export interface VoidPayPeriod {
  payPeriodId: string;
  checkDate: Date | undefined;
}

/** Returns midnight of this day in the browser's time zone. */
export const dateOf = (day: string | undefined) => (day ? parseISO(day) : undefined);

/**
 * True if the next payroll is in a later year than the check. Year-end forms of the earlier year
 * then still contain the voided check.
 */
export const isOfLaterYear = (next: VoidPayPeriod, own: VoidPayPeriod | undefined): boolean =>
  own?.checkDate !== undefined &&
  next.checkDate !== undefined &&
  next.checkDate.getFullYear() > own.checkDate.getFullYear();

/**
 * Returns the next payroll that will be paid. Payrolls with an earlier check date are skipped, as
 * they may never be submitted. Rejects if the company has no open payroll.
 */
export async function fetchNextPayPeriod(
  clientId: string,
  projection = 'checkdate',
): Promise<VoidPayPeriod> {
  const { rows } = await processedCheckService.openPayPeriods({ clientId, projection });
  const next = rows.find(({ checkDate }) => checkDate && checkDate.day >= today()) ?? rows[0];
  if (!next) throw new DataError('The company has no open pay period.');
  return { payPeriodId: next.primaryId.entityKey, checkDate: dateOf(next.checkDate?.day) };
}
