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
  const asked = caids.map(async (caid) => {
    const rights = await rightsOrNone(caid, Object.fromEntries(guids.map((guid) => [guid, guid])));
    const security = payrollSecurityNow(caid);
    const account = accountNumberOf(caid);
    return ({ reportTypeID, reportId, renditionIds = [], securityGuids = [], clientIds }: Report) =>
      (clientIds && account && !clientIds.includes(account)) ||
      (securityGuids.every((guid) => rights[guid]?.isMasked === false) &&
        compact([reportTypeID, reportId, ...renditionIds]).every((code) =>
          security.showPreProcReportItem(code),
        ));
  });
  const canRead = await Promise.all(asked);
  const read = reports.filter((report) => canRead.every((can) => can(report)));
  return Promise.all(
    read.map(async (one) =>
      one.childReports
        ? { ...one, childReports: await filterReadable(caids, one.childReports) }
        : one,
    ),
  );
}

/**
 * Returns the companies that a run includes. They can differ from the selected ones, which are
 * returned if the run doesn't name any.
 */
export function caidsOfRun(
  { clientIds = [] }: Pick<ReportResult, 'clientIds'>,
  caids: readonly string[],
): readonly string[] {
  const own = compact(clientIds.map(caidOf));
  return own.length > 0 ? own : caids;
}
/**
 * Returns true if the totals of payrolls are hidden from the user in any of these companies. Lists
 * of runs show some totals.
 */
export async function checkTotalsHidden(caids: readonly string[]): Promise<boolean> {
  await Promise.all(caids.map((caid) => rightsOrNone(caid, {})));
  return caids.some((caid) => payrollSecurityNow(caid).areTotalsMasked);
}
