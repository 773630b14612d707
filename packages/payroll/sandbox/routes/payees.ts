import { CalendarDate } from '@vandrel/framework/calendar-date';
import { type Routes, refuse } from '@vandrel/sandbox/area';
import { isSameDay, isValid, parseISO, startOfDay } from 'date-fns';
import { mapValues } from 'es-toolkit';
import type { PayPeriodChange } from '../../src/records/records';
import { isBankingDay } from '../holidays';
import { type Refusal, refuseWith } from '../messages';
import type { KeptPayPeriod } from '../pay-periods';
import { describedIn } from '../pay-periods';
import { answer, change, changingPayPeriod, payeesOf, shownPayee, withPayPeriod } from './requests';

export const payeeRoutes: Routes<'payroll'> = {
  'GET /payroll-rem/payees/:payPeriodId/others': withPayPeriod((payPeriod, asked) =>
    asked.book.addablePayeesFor(payPeriod).map((payee) => shownPayee(asked, payPeriod, payee)),
  ),
  'POST /payroll-rem/payees/:payPeriodId/add': change(
    changingPayPeriod((payPeriod, asked) => {
      const { pks } = asked.body;
      asked.book.addPayees(payPeriod, pks);
      return answer(
        payeesOf(asked, payPeriod, pks).map((payee) => shownPayee(asked, payPeriod, payee)),
      );
    }),
  ),

  'POST /payroll-rem/payperiods/:payPeriodId/change': change(
    changingPayPeriod((payPeriod, { book, world, language, body }) => {
      const { description, startDate, endDate, checkDate }: PayPeriodChange = body;
      const dates = {
        startDate: parseISO(startDate),
        endDate: parseISO(endDate),
        checkDate: parseISO(checkDate),
      };
      if (!Object.values(dates).every(isValid)) return refuse(400);
      const refusal = refusalOf(payPeriod, dates, world.now());
      if (refusal) return refuseWith(refusal, { language });
      // An unchanged description stays as it is, even if it was displayed in another language.
      const isSame = description.trim() === describedIn(language, payPeriod).description;
      book.changePayPeriod(payPeriod, {
        description: isSame ? payPeriod.description : description.trim(),
        ...mapValues(dates, CalendarDate.from),
      });
      return answer(describedIn(language, payPeriod));
    }),
  ),
};

type Dates = Record<'startDate' | 'endDate' | 'checkDate', Date>;

function refusalOf(
  payPeriod: KeptPayPeriod,
  { startDate, endDate, checkDate }: Dates,
  now: Date,
): Refusal | undefined {
  if (endDate < startDate) return { id: 'DATES117' };
  if (isSameDay(checkDate, payPeriod.checkDate.getDate())) return undefined;
  if (checkDate < startOfDay(now)) return { id: 'DATES118' };
  return isBankingDay(checkDate) ? undefined : { id: 'DATES119' };
}
