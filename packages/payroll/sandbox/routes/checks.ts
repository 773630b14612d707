import type { Routes } from '@vandrel/sandbox/area';
import type { SaveChecksRequest } from '../../src/records/records';
import { newCheck } from '../checks';
import { redactorsFor } from '../rights';
import { previewCheck, saveChecks } from '../save';
import {
  answer,
  change,
  changingPayPeriod,
  payeesOf,
  shownPayee,
  shownPayeeWithChecks,
  visiblePayPeriodWithTotals,
  withPayPeriod,
} from './requests';

export const checkRoutes: Routes<'payroll'> = {
  'GET /payroll-rem/payees/:payPeriodId': withPayPeriod((payPeriod, asked) =>
    asked.book.payeesOf(payPeriod).map((payee) => shownPayee(asked, payPeriod, payee)),
  ),
  'POST /payroll-rem/payees/:payPeriodId/checks': withPayPeriod((payPeriod, asked) =>
    payeesOf(asked, payPeriod, asked.body.pks).map((payee) =>
      shownPayeeWithChecks(asked, payPeriod, payee),
    ),
  ),
  'POST /payroll-rem/checks/:payPeriodId/withholdings': withPayPeriod((payPeriod, asked) => {
    const { pk, correlationId } = asked.body;
    const [payee] = payeesOf(asked, payPeriod, [pk]);
    if (!payee) return undefined;
    const storedCheck = asked.book
      .checksOf(payPeriod, payee)
      .find((check) => check.id.correlationId === correlationId);
    const { checkWithholdings } = storedCheck ?? newCheck(payee, correlationId);
    return checkWithholdings && redactorsFor(asked).taxes(checkWithholdings);
  }),

  'POST /payroll-rem/checks/:payPeriodId/save': change(
    changingPayPeriod((payPeriod, asked) => {
      const { payees }: SaveChecksRequest = asked.body;
      const { data, messages } = saveChecks(asked, payPeriod, payees);
      return answer(
        {
          ...data,
          payPeriodChecks: data.payPeriodChecks.map(redactorsFor(asked).check),
          ...visiblePayPeriodWithTotals(asked, payPeriod),
        },
        messages,
      );
    }),
  ),
  'POST /payroll-rem/checks/:payPeriodId/delete': change(
    changingPayPeriod((payPeriod, asked) => {
      for (const payee of payeesOf(asked, payPeriod, [asked.body.pk]))
        asked.book.standardPay.removeAndSettle(payPeriod, payee, asked.body.checkId);
      return answer(visiblePayPeriodWithTotals(asked, payPeriod));
    }),
  ),
  'POST /payroll-rem/precalccheck/previewcheck/:payPeriodId': withPayPeriod((payPeriod, asked) => {
    const { workerInfo, restCheckToPreview } = asked.body;
    const [payee] = payeesOf(asked, payPeriod, [workerInfo.workerID.entityKey]);
    const check = payee && previewCheck(asked.book, payPeriod, payee, restCheckToPreview);
    return {
      dtoCheck: check && redactorsFor(asked).check(check),
      displayPayEntry326: false,
      displayPayEntry327: false,
    };
  }),
};
