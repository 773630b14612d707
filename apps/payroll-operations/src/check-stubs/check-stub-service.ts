import { accountNumberOf } from '@vandrel/payroll/account-number';
import { processedCheckService } from '@vandrel/payroll/processed-checks';
import type { CheckStubPreview } from '@vandrel/payroll/records';
import { quon } from '@vandrel/quon/quon';
import type { Beta } from '../shared/beta';

/** In this beta, the drawer's own record decides whose check stubs it shows. */
export const reviseBeta: Beta = {
  betaFlag: 'REVISED_CHECK_STUBS',
  betaToggle: 'PAYROLL_REVISED_CHECK_STUBS_TOGGLE',
  betaOverrideFlag: 'REVISED_CHECK_STUBS_OFF',
  betaOverrideToggle: 'PAYROLL_REVISED_CHECK_STUBS_OVERRIDE_TOGGLE',
};
/** In this beta, employees see their latest checks on the dashboard. */
export const recsBeta: Beta = {
  betaFlag: 'RECENT_CHECK_STUBS',
  betaToggle: 'PAYROLL_RECENT_CHECK_STUBS_TOGGLE',
  betaOverrideFlag: 'RECENT_CHECK_STUBS_OFF',
  betaOverrideToggle: 'PAYROLL_RECENT_CHECK_STUBS_OVERRIDE_TOGGLE',
};

const CHECK_PREVIEW_SUMMARY_LOAD = 'Load [Payroll CheckStubs] Summary';

type Present<T> = { [Name in keyof T]-?: NonNullable<T[Name]> };
export type SummaryStub = Present<CheckStubPreview>;

const isComplete = (stub: CheckStubPreview): stub is SummaryStub =>
  [stub.netPayAmount, stub.checkDate, stub.payPeriodPk, stub.id].every(
    (value) => value !== undefined && value !== null,
  );

/** Loads the user's latest checks. */
export async function loadLatestStubs(caid: string, guid: string): Promise<SummaryStub[]> {
  const stop = quon.tracker.start(CHECK_PREVIEW_SUMMARY_LOAD);
  try {
    const stubs = await processedCheckService.stubPreviews({
      userGuid: guid,
      clientId: accountNumberOf(caid),
      outlet: 'TILE',
    });
    return stubs.filter(isComplete);
  } catch (error) {
    quon.tracker.error(error);
    throw error;
  } finally {
    stop();
  }
}
