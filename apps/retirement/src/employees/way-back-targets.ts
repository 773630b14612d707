import { openApp } from '@vandrel/framework/global-state';
import type { Place } from '@vandrel/framework/place';
import { compact } from 'es-toolkit';
import { retirementApps } from '../shared/codes';
import { type CurrentSelection, openForCompany } from '../shared/current-selection';
import type { EmployeeDataPageContext } from './entry';
import { ids } from './ids';
import type { Key } from './texts/en';

export interface WayBackTarget {
  app: string;
  /** What it opens with, of what this page was opened with. */
  contextOf(entry: EmployeeDataPageContext): object;
  /** Its texts begin so. */
  texts: Key & `retirement.return.${string}`;
  dialogId: string;
  /** Under which the browser keeps that nobody wants to be told again. */
  flag: string;
}

/** Whoever has sent the user here to complete data, and has them back. Any other has no way back. */
export const wayBackTargets: Partial<Record<string, WayBackTarget>> = {
  compliance: {
    app: retirementApps.compliance,
    contextOf: () => ({ caller: 'employeeData' }),
    texts: 'retirement.return.compliance',
    dialogId: ids.EMPLOYEE_DATA.COMPLIANCE.DIALOG,
    flag: 'vandrel.retirement.showComplianceDialog',
  },
  employerContributionsWithReviewDialog: {
    app: retirementApps.profitSharing,
    contextOf: ({ allocationFrequency, allocationHistory = null, contributionType, inputType, inputAmount, inputPeriod }) => ({
      allocationFrequency,
      allocationHistory,
      contributionType,
      inputType,
      inputAmount,
      inputPeriod,
    }),
    texts: 'retirement.return.contribution',
    dialogId: ids.EMPLOYEE_DATA.REVIEW_MISSING.DIALOG,
    flag: 'vandrel.retirement.showContributionDialog',
  },
};

/** Tests and contributions are those of the parent, whichever company somebody has looked at meanwhile. */
export function goBack(
  place: Place,
  { plan, company }: CurrentSelection,
  { app, contextOf }: WayBackTarget,
  entry: EmployeeDataPageContext,
): void {
  const parent = compact(plan.companies).find(({ isParent }) => isParent);
  if (parent && parent.companyId !== company.companyId) openForCompany(place, plan, parent, app, contextOf(entry));
  else openApp(app, contextOf(entry));
}
