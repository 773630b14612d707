import { CalendarDate } from '@vandrel/framework/calendar-date';
import { type Routes, refuse } from '@vandrel/sandbox/area';
import { isSameDay, isValid, parseISO, startOfDay } from 'date-fns';
import { mapValues } from 'es-toolkit';
import type { PayPeriod, PayPeriodChange } from '../src/records/records';
import { isBankingDay } from './holidays';
import { message, type Refusal } from './messages';
import { answer, change, payeesOf, shownPayee, withOpenPayPeriod, withPayPeriod } from './requests';

/** Who is in a payroll, and for which days it pays them. */
export const payees: Routes<'payroll'> = {
  'GET /payroll-rem/payees/:payPeriodId/others': withPayPeriod((payPeriod, asked) =>
    asked.book.othersFor(payPeriod).map((payee) => shownPayee(asked, payPeriod, payee, false)),
  ),
  'POST /payroll-rem/payees/:payPeriodId/add': change(
    withOpenPayPeriod((payPeriod, asked) => {
      const { pks } = asked.body;
      asked.book.add(payPeriod, pks);
      return answer(payeesOf(asked, payPeriod, pks).map((payee) => shownPayee(asked, payPeriod, payee, false)));
    }),
  ),

  'POST /payroll-rem/payperiods/:payPeriodId/change': change(
    withOpenPayPeriod((payPeriod, { book, world, language, body }) => {
      const { description, startDate, endDate, checkDate }: PayPeriodChange = body;
      const dates = { startDate: parseISO(startDate), endDate: parseISO(endDate), checkDate: parseISO(checkDate) };
      if (!Object.values(dates).every(isValid)) return refuse(400);
      const refusal = refusalOf(payPeriod, dates, world.now());
      if (refusal) return refuse(409, [message(refusal, language)]);
      book.changePayPeriod(payPeriod, { description: description.trim(), ...mapValues(dates, CalendarDate.from) });
      return answer(payPeriod);
    }),
  ),
};

type Dates = Record<'startDate' | 'endDate' | 'checkDate', Date>;

function refusalOf(payPeriod: PayPeriod, { startDate, endDate, checkDate }: Dates, now: Date): Refusal | undefined {
  if (endDate < startDate) return { id: 'DATES117' };
  if (isSameDay(checkDate, payPeriod.checkDate.getDate())) return undefined;
  if (checkDate < startOfDay(now)) return { id: 'DATES118' };
  return isBankingDay(checkDate) ? undefined : { id: 'DATES119' };
}
