import { rightsOrNone } from '@vandrel/framework/rights';
import { accountNumberOf, caidOf } from '@vandrel/payroll/account-number';
import { payrollSecurityNow } from '@vandrel/payroll/security';
import { compact } from 'es-toolkit';
import type { ReportArtifact, ReportResult } from './records';

interface Report extends Partial<Pick<ReportArtifact, 'reportTypeID' | 'renditionIds' | 'securityGuids' | 'clientIds'>> {
  reportId?: string;
  childReports?: ReportResult[];
}

/**
 * Of reports, or of runs, those that the user may read in each company that they are about: nothing can be taken out of a file. Payroll has
 * rules for some, by their codes; of the others their service says which rights they need.
 */
export async function filterReadable<R extends Report>(caids: readonly string[], reports: readonly R[]): Promise<R[]> {
  const guids = reports.flatMap(({ securityGuids = [] }) => securityGuids);
  const asked = caids.map(async (caid) => {
    const rights = await rightsOrNone(caid, Object.fromEntries(guids.map((guid) => [guid, guid])));
    const security = payrollSecurityNow(caid);
    const account = accountNumberOf(caid);
    return ({ reportTypeID, reportId, renditionIds = [], securityGuids = [], clientIds }: Report) =>
      (clientIds && account && !clientIds.includes(account)) ||
      (securityGuids.every((guid) => rights[guid]?.isMasked === false) &&
        compact([reportTypeID, reportId, ...renditionIds]).every((code) => security.showPreProcReportItem(code)));
  });
  const canRead = await Promise.all(asked);
  const read = reports.filter((report) => canRead.every((can) => can(report)));
  return Promise.all(
    read.map(async (one) => (one.childReports ? { ...one, childReports: await filterReadable(caids, one.childReports) } : one)),
  );
}

/** Those that a run is about, as far as it tells: it may be about others than somebody looks at. */
export function caidsOfRun({ clientIds = [] }: Pick<ReportResult, 'clientIds'>, caids: readonly string[]): readonly string[] {
  const own = compact(clientIds.map(caidOf));
  return own.length > 0 ? own : caids;
}
/** Whether the user may not see what payrolls come to in any of them. Some runs tell it without being opened. */
export async function checkTotalsHidden(caids: readonly string[]): Promise<boolean> {
  await Promise.all(caids.map((caid) => rightsOrNone(caid, {})));
  return caids.some((caid) => payrollSecurityNow(caid).areTotalsMasked);
}
