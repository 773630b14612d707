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
  /** Returns the context for the other page. `pageContext` is the context of this page. */
  contextOf(pageContext: EmployeeDataPageContext): object;
  /** The first part of its text keys. */
  texts: Key & `retirement.return.${string}`;
  dialogId: string;
  /** The key under which the browser stores that the user doesn't want to see the dialog again. */
  flag: string;
}

/**
 * The pages that send users here to complete data, by `caller`. Other callers get no button to go
 * back.
 */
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
    contextOf: ({
      allocationFrequency,
      allocationHistory = null,
      contributionType,
      inputType,
      inputAmount,
      inputPeriod,
    }) => ({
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

/**
 * Opens the previous page for the parent company, as tests and contributions belong to it. The user
 * may have selected another company in the meantime.
 */
export function goBack(
  place: Place,
  { plan, company }: CurrentSelection,
  { app, contextOf }: WayBackTarget,
  pageContext: EmployeeDataPageContext,
): void {
  const parent = compact(plan.companies).find(({ isParent }) => isParent);
  const context = contextOf(pageContext);
  if (parent && parent.companyId !== company.companyId)
    openForCompany(place, plan, parent, app, context);
  else openApp(app, context);
}
