import { rightsOrNone } from '@vandrel/framework/rights';
import { accountNumberOf } from '@vandrel/payroll/account-number';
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
export async function readable<R extends Report>(caids: readonly string[], reports: readonly R[]): Promise<R[]> {
  const guids = reports.flatMap(({ securityGuids = [] }) => securityGuids);
  const asked = caids.map(async (caid) => {
    const rights = await rightsOrNone(caid, Object.fromEntries(guids.map((guid) => [guid, guid])));
    const security = payrollSecurityNow(caid);
    const account = accountNumberOf(caid);
    return ({ reportTypeID, reportId, renditionIds = [], securityGuids = [], clientIds }: Report) =>
      (clientIds && !clientIds.includes(account)) ||
      (securityGuids.every((guid) => rights[guid]?.isMasked === false) &&
        compact([reportTypeID, reportId, ...renditionIds]).every((code) => security.showPreProcReportItem(code)));
  });
  const mayRead = await Promise.all(asked);
  const read = reports.filter((report) => mayRead.every((may) => may(report)));
  return Promise.all(read.map(async (one) => (one.childReports ? { ...one, childReports: await readable(caids, one.childReports) } : one)));
}

/** What payrolls come to, which some runs tell without being opened. */
export async function totalsAreHidden(caid: string): Promise<boolean> {
  await rightsOrNone(caid, {});
  return payrollSecurityNow(caid).areTotalsMasked;
}
