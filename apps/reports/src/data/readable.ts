import { rightsOrNone } from '@vandrel/framework/rights';
import { accountNumberOf, caidOf } from '@vandrel/payroll/account-number';
import { payrollSecurityNow } from '@vandrel/payroll/security';
import { compact } from 'es-toolkit';
import type { ReportArtifact, ReportResult } from './records';

interface Report
  extends Partial<
    Pick<ReportArtifact, 'reportTypeID' | 'renditionIds' | 'securityGuids' | 'clientIds'>
  > {
  reportId?: string;
  childReports?: ReportResult[];
}

/**
 * Returns the reports or runs that the user may read. They need the rights in each company that a
 * report includes, because nothing can be hidden within a file. For some reports, payroll has rules
 * by their codes. For all others, the service names the necessary rights.
 */
export async function filterReadable<R extends Report>(
  caids: readonly string[],
  reports: readonly R[],
): Promise<R[]> {
  const guids = reports.flatMap(({ securityGuids = [] }) => securityGuids);
  const companyChecks = await Promise.all(caids.map((caid) => loadReadCheck(caid, guids)));
  const readable = reports.filter((report) => companyChecks.every((canRead) => canRead(report)));
  return Promise.all(
    readable.map(async (report) => {
      if (!report.childReports) return report;
      const childReports = await filterReadable(caids, report.childReports);
      return { ...report, childReports };
    }),
  );
}

/**
 * Returns a function that checks whether the user may read what a report says about this company.
 * `guids` are the ids of all rights that the reports need.
 */
async function loadReadCheck(caid: string, guids: readonly string[]) {
  const rights = await rightsOrNone(caid, Object.fromEntries(guids.map((guid) => [guid, guid])));
  const security = payrollSecurityNow(caid);
  const account = accountNumberOf(caid);
  return (report: Report): boolean => {
    const { reportTypeID, reportId, renditionIds = [], securityGuids = [], clientIds } = report;
    if (clientIds && account && !clientIds.includes(account)) return true;
    const hasRights = securityGuids.every((guid) => rights[guid]?.isMasked === false);
    const codes = compact([reportTypeID, reportId, ...renditionIds]);
    return hasRights && codes.every((code) => security.showPreProcReportItem(code));
  };
}

/**
 * Returns the companies that a run includes. They can differ from the selected ones, which are
 * returned if the run doesn't name any.
 */
export function caidsOfRun(
  { clientIds = [] }: Pick<ReportResult, 'clientIds'>,
  caids: readonly string[],
): readonly string[] {
  const includedCaids = compact(clientIds.map(caidOf));
  return includedCaids.length > 0 ? includedCaids : caids;
}
/**
 * Returns true if the totals of payrolls are hidden from the user in any of these companies. Lists
 * of runs show some totals.
 */
export async function checkTotalsHidden(caids: readonly string[]): Promise<boolean> {
  await Promise.all(caids.map((caid) => rightsOrNone(caid, {})));
  return caids.some((caid) => payrollSecurityNow(caid).areTotalsMasked);
}
