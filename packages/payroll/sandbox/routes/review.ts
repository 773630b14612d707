import { forUser, type Routes, refuse } from '@vandrel/sandbox/area';
import type { Company } from '@vandrel/sandbox/world';
import { compact } from 'es-toolkit';
import { orZero } from '../amounts';
import type { PayrollBook } from '../book';
import type { Payee } from '../companies/payees';
import { holidaysFrom } from '../holidays';
import type { KeptPayPeriod } from '../pay-periods';
import { canSeePay, payRedactors, redactorsFor } from '../rights';
import { totalsOf, withoutAmounts } from '../totals';
import { answer, pageOf, payPeriodOf, withPayPeriod } from './requests';

/** The code for changed bank accounts, among all changes that wait for approval. */
const directDepositChangeType = '7';
/** The code for the company as the last one to approve. */
const companyAsFinalApprover = '4';
/** The highest total of a payroll with real-time payments. */
const realTimeLimit = 25_000;
/** True if the payroll's total is too high for real-time payments. */
export const isOverRealTimeLimit = (book: PayrollBook, payPeriod: KeptPayPeriod) =>
  orZero(book.totalsOf(payPeriod).amount).asNumber() > realTimeLimit;
/**
 * True if the payee can get real-time payments. They need an account, and some banks don't support
 * it.
 */
const takesRealTime = ({ pk, deposits }: Payee) => deposits.length > 0 && Number(pk) % 5 !== 0;
/** The caterer and the builders print their checks on site. They sometimes forget it. */
export const hasOnsiteChecks = ({ caid }: Company) => caid === 'A10088' || caid === 'A10140';

/** The data for the review before a payroll is submitted. */
export const reviewRoutes: Routes<'payroll'> = {
  'GET /payroll-rem/loadPayrollTotals': withPayPeriod((payPeriod, asked) => {
    const totals = totalsOf(asked.book, payPeriod);
    return canSeePay(asked) ? totals : withoutAmounts(totals);
  }),
  'GET /payroll-rem/workerswithoutchecks': (asked) => {
    const payPeriod = payPeriodOf(asked) ?? refuse(404);
    const payees = asked.book.payeesWithoutCheck(payPeriod);
    const workers = compact(payees.map(({ worker }) => worker));
    // The list never contains pay.
    return pageOf(
      asked,
      workers.map((worker) => payRedactors.worker(redactorsFor(asked).worker(worker))),
    );
  },

  /** Payrolls outside the schedule don't accrue time off. */
  'GET /payroll-rem/payrolloverrides': withPayPeriod(({ frequencyType }) => ({
    payrollOverrides: [],
    isTOABlocked: !frequencyType,
  })),
  'POST /payroll-rem/sdachEligibility/validate': withPayPeriod(() => ({ validationErrors: [] })),
  'POST /payroll-rem/rtpEligibility/validate': withPayPeriod((payPeriod, { book }) => ({
    validationErrors: isOverRealTimeLimit(book, payPeriod) ? ['AMOUNT_ABOVE_LIMIT'] : [],
  })),
  'GET /payroll-rem/rtpRules': () => answer({ maximumAmount: realTimeLimit }),
  'GET /payroll-rem/fpaEligibility/validate': withPayPeriod(
    (payPeriod, { book, parameters: { usePayPeriodChecks } }) => {
      const allWorkers = book.payeesOf(payPeriod).filter(({ worker }) => worker);
      const workers =
        usePayPeriodChecks === 'true'
          ? allWorkers.filter((payee) => book.ownChecksOf(payPeriod, payee).length > 0)
          : allWorkers;
      return {
        rtpEligibleWorkerCount: workers.filter(takesRealTime).length,
        totalWorkerCount: workers.length,
      };
    },
  ),
  'GET /payroll-rem/nationalaccounts': ({ company }) =>
    answer(company.caid === 'A10120' ? [{ code: '417' }] : []),
  'GET /payroll-rem/holidays': ({ world }) => answer(holidaysFrom(world.now().getFullYear())),

  'GET /payroll-rem/checkstubblocks': ({ company }) =>
    answer(
      hasOnsiteChecks(company) ? [{ checkStubRuleId: '1', checkStubRuleName: 'Until payday' }] : [],
    ),
  /** Until payday, all check stubs are hidden. */
  'GET /payroll-rem/checkstubblocks/:ruleId/hiddenworkerchecks': (asked) => {
    const payPeriod = payPeriodOf(asked) ?? refuse(404);
    const { book } = asked;
    const checks = book
      .payeesOf(payPeriod)
      .flatMap((payee) => (payee.worker ? book.ownChecksOf(payPeriod, payee) : []));
    return pageOf(
      asked,
      checks.map(({ id }) => id.entityKey),
    );
  },

  'GET /payroll-rem/clientprofiles': forUser(({ companies, parameters: { cltacctnbrs } }) => {
    const account = cltacctnbrs?.replace(/^ca:/i, '');
    const wantedCompanies = companies.filter(
      ({ displayId }) => account === undefined || displayId === account,
    );
    const payrollClientProfiles = wantedCompanies.map(({ displayId, headcount }) => ({
      caClientAccountNumber: displayId,
      activeWorkerCount: headcount,
    }));
    return answer({ payrollClientProfiles });
  }),
  'POST /payroll-rem/changeRequests/countByCaid': forUser(
    ({ world, companies, body: { caids, changeTypeId, finalApproverId } }) => {
      if (
        `${changeTypeId}` !== directDepositChangeType ||
        `${finalApproverId}` !== companyAsFinalApprover
      )
        return refuse(400);
      const wantedCaids = `${caids}`.split(',');
      const wantedCompanies = companies.filter(({ caid }) => wantedCaids.includes(caid));
      return answer(
        wantedCompanies.map((company) => ({
          caid: company.caid,
          count: world.book('payroll', company).health.bankChanges.length,
        })),
      );
    },
  ),
};
