import type { Routes } from '@vandrel/sandbox/area';
import type { SaveChecksRequest } from '../src/records/records';
import { newCheck } from './checks';
import { answer, change, payeesOf, shownPayee, shownStanding, withOpenPayPeriod, withPayPeriod } from './requests';
import { seesPay, withoutPay } from './rights';
import { previewCheck, saveChecks } from './save';

/** Who is paid, and their checks. */
export const checks: Routes<'payroll'> = {
  'GET /payroll-rem/payees/:payPeriodId': withPayPeriod((payPeriod, asked) =>
    Array.from(asked.book.payees.values(), (payee) => shownPayee(asked, payPeriod, payee, false)),
  ),
  'POST /payroll-rem/payees/:payPeriodId/checks': withPayPeriod((payPeriod, asked) =>
    payeesOf(asked, asked.body.pks).map((payee) => shownPayee(asked, payPeriod, payee)),
  ),
  'POST /payroll-rem/checks/:payPeriodId/withholdings': withPayPeriod((payPeriod, asked) => {
    const { pk, correlationId } = asked.body;
    const [payee] = payeesOf(asked, [pk]);
    const kept = payee && asked.book.checksOf(payPeriod, payee).find((check) => check.id.correlationId === correlationId);
    const taxes = (kept ?? (payee && newCheck(payee, correlationId)))?.checkWithholdings;
    return taxes && !seesPay(asked) ? withoutPay.taxes(taxes) : taxes;
  }),

  'POST /payroll-rem/checks/:payPeriodId/save': change(
    withOpenPayPeriod((payPeriod, asked) => {
      const { payees }: SaveChecksRequest = asked.body;
      const { data, messages } = saveChecks(asked.book, payPeriod, payees, asked.language);
      const payPeriodChecks = seesPay(asked) ? data.payPeriodChecks : data.payPeriodChecks.map(withoutPay.check);
      return answer({ ...data, payPeriodChecks, ...shownStanding(asked, payPeriod) }, messages);
    }),
  ),
  'POST /payroll-rem/checks/:payPeriodId/delete': change(
    withOpenPayPeriod((payPeriod, asked) => {
      for (const payee of payeesOf(asked, [asked.body.pk])) asked.book.remove(payPeriod, payee, asked.body.checkId);
      return answer(shownStanding(asked, payPeriod));
    }),
  ),
  'POST /payroll-rem/precalccheck/previewcheck/:payPeriodId': withPayPeriod((payPeriod, asked) => {
    const { workerInfo, restCheckToPreview } = asked.body;
    const [payee] = payeesOf(asked, [workerInfo.workerID.entityKey]);
    const check = payee && previewCheck(asked.book, payPeriod, payee, restCheckToPreview);
    return { dtoCheck: check && !seesPay(asked) ? withoutPay.check(check) : check };
  }),
  'POST /payroll-rem/reviewpayroll/grouptotals/:payPeriodId': withPayPeriod((payPeriod, asked) => {
    const { payType } = asked.body;
    const payees = [...asked.book.payees.values()].filter((payee) => payType === 'ALL' || payee.workerPayType === payType);
    const totals = asked.book.totalsOf(payPeriod, payees);
    return seesPay(asked) ? totals : withoutPay.totals(totals);
  }),
};
