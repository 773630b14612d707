import { type Routes, refuse } from '@vandrel/sandbox/area';
import type { PayeeRecord, PayStandardRequest, PayTypeGroup } from '../../src/records/records';
import { isRegular } from '../calculate';
import { newLine, offeredCheckId, validCheckKind } from '../checks';
import { payComponent } from '../companies/catalogue';
import type { Payee } from '../companies/payees';
import { hasRate } from '../health';
import { refuseWith } from '../messages';
import { isScheduled } from '../pay-periods';
import { redactorsFor } from '../rights';
import { paysWages } from '../wages';
import {
  answer,
  change,
  changingPayPeriod,
  payeesOf,
  shownPayee,
  shownPayeeWithChecks,
  visiblePayPeriodWithTotals,
} from './requests';

export const automaticCheckRoutes: Routes<'payroll'> = {
  /** Prepares new checks. They aren't stored until the user saves them. */
  'POST /payroll-rem/checks/:payPeriodId/addChecks': changingPayPeriod((payPeriod, asked) => {
    const {
      newFirstRegularCheckWorkerIds = [],
      additionalRegularCheckWorkerIds = [],
      templateId,
    } = asked.body;
    const kind = validCheckKind(asked.body) ?? refuse(400);
    const template = asked.book.checkTemplates.find((one) => one.id.entityKey === templateId);
    const payeeWithNewCheck = (payee: Payee, id: string): PayeeRecord => {
      const check = {
        ...asked.book.newCheck(payPeriod, payee, id, kind),
        templateId: template?.id ?? null,
      };
      // Taxes are loaded later, and are then those of a regular check.
      if (kind.checkType !== 'MANUAL') check.checkWithholdings = undefined;
      for (const componentId of template?.clientPayCompIds ?? [])
        check.payComponents.push(
          newLine(payComponent(componentId)!, payee, `${id}-${componentId}`),
        );
      return {
        ...shownPayee(asked, payPeriod, payee),
        checks: [redactorsFor(asked).check(check)],
      };
    };
    return answer([
      ...payeesOf(asked, payPeriod, newFirstRegularCheckWorkerIds).map((payee) =>
        payeeWithNewCheck(payee, offeredCheckId(payPeriod, payee)),
      ),
      ...payeesOf(asked, payPeriod, additionalRegularCheckWorkerIds).map((payee) =>
        payeeWithNewCheck(payee, crypto.randomUUID()),
      ),
    ]);
  }),

  /**
   * Creates checks for the payees that the company's preferences include. Workers on leave are paid
   * only for approved hours.
   */
  'POST /payroll-rem/quickpayroll/autopay/:payPeriodId': change(
    changingPayPeriod((payPeriod, asked) => {
      const { book } = asked;
      const { preferences } = book;
      const isPaid: Record<PayTypeGroup, boolean> = {
        HOURLY: preferences.isAutoCheckForPayHourly,
        SALARY: preferences.isAutoCheckForPaySalary,
        OTHER:
          preferences.isAutoCheckForPayHourlyContractors ||
          preferences.isAutoCheckForPaySalariedContractors,
        VENDOR: false,
      };
      const paysRecurring = preferences.isAutoCheckForRecurringEarnings && isScheduled(payPeriod);
      const hasRecurring = ({ recurringFigures }: Payee) =>
        paysRecurring &&
        Object.keys(recurringFigures).some((id) => payComponent(id)?.kind === 'earning');
      const paidPayees: Payee[] = [];
      for (const payee of book.payeesOf(payPeriod)) {
        const { hours, adjustments = [] } = book.timeCards.approvedPay(payPeriod, payee) ?? {};
        const isOnLeave = payee.worker?.employmentStatusType?.name === 'Inactive';
        const getsStandardHours = isPaid[payee.workerPayType] && !isOnLeave;
        const hasWages = hasRate(payee) && (getsStandardHours || hours !== undefined);
        if (!hasWages && !hasRecurring(payee) && adjustments.length === 0) continue;
        book.payStandard(payPeriod, payee, {
          hasWages,
          checkId: book.standardPay.freeCheckId(payPeriod, payee),
        });
        paidPayees.push(payee);
      }
      return answer({
        ...visiblePayPeriodWithTotals(asked, payPeriod),
        payees: paidPayees.map((payee) => shownPayee(asked, payPeriod, payee)),
      });
    }),
  ),
  /**
   * Enters standard pay. Payees without a rate are skipped, and the request is refused if nobody is
   * left. Wages on manual checks are never replaced.
   */
  'POST /payroll-rem/quickpayroll/paystandard/:payPeriodId': change(
    changingPayPeriod((payPeriod, asked) => {
      const { book } = asked;
      const { workerPKs, checkId, isForUnpaid, isBrief }: PayStandardRequest = asked.body;
      const requestedPayees =
        workerPKs.length > 0 ? payeesOf(asked, payPeriod, workerPKs) : book.payeesOf(payPeriod);
      const hasManualWages = (payee: Payee) =>
        book.ownChecksOf(payPeriod, payee).some((check) => !isRegular(check) && paysWages(check));
      const payableWorkers = requestedPayees.filter(
        (payee) => payee.worker && (checkId || isForUnpaid || !hasManualWages(payee)),
      );
      const payees = payableWorkers.filter(hasRate);
      const lacksAllRates = payees.length === 0 && payableWorkers.length > 0;
      if (lacksAllRates && !isForUnpaid) return refuseWith('RATE110', asked);
      for (const payee of payees)
        book.payStandard(payPeriod, payee, {
          checkId: isForUnpaid ? book.standardPay.freeCheckId(payPeriod, payee) : checkId,
        });
      return answer({
        ...visiblePayPeriodWithTotals(asked, payPeriod),
        payees: payees.map((payee) =>
          isBrief
            ? shownPayee(asked, payPeriod, payee)
            : shownPayeeWithChecks(asked, payPeriod, payee),
        ),
      });
    }),
  ),
};
