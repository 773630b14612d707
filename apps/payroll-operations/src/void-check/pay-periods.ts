import { today } from '@vandrel/core/day';
import { DataError } from '@vandrel/framework/errors';
import { processedCheckService } from '@vandrel/payroll/processed-checks';
import { parseISO } from 'date-fns';

/** With which payroll a check is voided, and so from which day on. */
export interface VoidPayPeriod {
  payPeriodId: string;
  checkDate: Date | undefined;
}

/** Midnight where the browser stands. */
export const dateOf = (day: string | undefined) => (day ? parseISO(day) : undefined);

/** Then year-end forms still have the check that is voided. */
export const isOfLaterYear = (next: VoidPayPeriod, own: VoidPayPeriod | undefined): boolean =>
  own?.checkDate !== undefined && next.checkDate !== undefined && next.checkDate.getFullYear() > own.checkDate.getFullYear();

/** The one that is entered next: what nobody has submitted by its check date may never be. Fails where a company has none. */
export async function fetchNextPayPeriod(clientId: string, projection = 'checkdate'): Promise<VoidPayPeriod> {
  const { rows } = await processedCheckService.openPayPeriods({ clientId, projection });
  const next = rows.find(({ checkDate }) => checkDate && checkDate.day >= today()) ?? rows[0];
  if (!next) throw new DataError('The company has no open pay period.');
  return { payPeriodId: next.primaryId.entityKey, checkDate: dateOf(next.checkDate?.day) };
}
