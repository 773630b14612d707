import { ClientEntitlementsService, type ComponentPermissions } from '@vandrel/framework/entitlements';
import { inject } from '@vandrel/framework/injector';
import { isMasked, seesEnd } from '@vandrel/framework/rights';
import { mapValues } from 'es-toolkit';
import { areTotalsMasked, payCodes } from '../service/pay-rights';

/** The parts of a payroll that rights are given for, and the codes by which the entitlements know them. */
const areas = {
  earningDeductionsPermissions: payCodes.calculated,
  payRateSalaryAmountsPermissions: payCodes.pay,
  payrollOverridesPermissions: payCodes.overrides,
  companyCalculatedAmountsTotalsPermissions: payCodes.totals,
  workerBankAccountNumbersPermissions: payCodes.workerAccounts,
  companyBankAccountNumbersPermissions: payCodes.companyAccounts,
  directDepositPermissions: 'V1_DIRECT_DEPOSIT',
  agencyAdministrationPermissions: 'V1_AGENCY_ADMINISTRATION',
  vendorAdministrationPermissions: 'V1_VENDOR_ADMINISTRATION',
  ssnFederalIdPermissions: payCodes.taxIds,
  printChecksOnsitePermissions: 'PAYROLL_PRINT_CHECKS_ONSITE',
  preprocessingReportsPermissions: 'PAYROLL_PREPROCESSING_REPORTS',
  customPreprocessingReportsPermissions: 'PAYROLL_CUSTOM_PREPROCESSING_REPORTS',
  workerNotesPermissions: payCodes.notes,
  administrationPermissions: 'PAYROLL_ADMINISTRATION',
  submissionPermissions: 'PAYROLL_SUBMISSION',
  pyrjrnPermissions: 'V0_PAYROLL_JOURNAL',
  payrollFundingEstimatePermissions: 'V0_PAYROLL_FUNDING_ESTIMATE',
  cashRequirementsPermissions: 'V0_CASH_REQUIREMENTS',
  agencyVendorJournalPermissions: 'V0_AGENCY_VENDOR_JOURNAL',
  eeShortfallNotTakenPermissions: 'V0_SHORTFALL_NOT_TAKEN',
} as const;
type Areas = { readonly [K in keyof typeof areas]: ComponentPermissions };

/** What people are paid, and what that is made of. An amount has no part that could be shown. */
const amounts: readonly string[] = [payCodes.pay, payCodes.overrides, payCodes.calculated, payCodes.totals];

const isShownOrEnabled = ({ visible, enabled, masked }: ComponentPermissions) => visible && (enabled || !masked);

type Rule = (security: RestPayrollSecurity) => boolean;
const hasTotals: Rule = ({ companyCalculatedAmountsTotalsPermissions: totals }) => (totals.enabled || totals.enableFull) && !totals.masked;
const seesPay: Rule = (security) =>
  security.isNoMask(security.payRateSalaryAmountsPermissions) && security.isNoMask(security.payrollOverridesPermissions);

/** Who may see a report, by its code, under the newer rights. */
const reportRules: Record<string, Rule> = {
  PYRJRN: (security) =>
    isShownOrEnabled(security.earningDeductionsPermissions) && seesPay(security) && seesEnd(security.workerBankAccountNumbersPermissions),
  PFEPREPRO: (security) => security.hasAccessToPayrollAdmin(),
  CASHREQ: (security) => seesEnd(security.companyBankAccountNumbersPermissions),
  AGYVNDJRNL: ({ agencyAdministrationPermissions, vendorAdministrationPermissions }) =>
    [agencyAdministrationPermissions, vendorAdministrationPermissions].every((area) => isShownOrEnabled(area) || area.enableFull),
  EESHFLDEDNOTTKN: (security) =>
    security.isNoMask(security.ssnFederalIdPermissions) && seesPay(security) && isShownOrEnabled(security.earningDeductionsPermissions),
  JOB: seesPay,
  LABOR: seesPay,
};
/** Under the older ones a report has a right of its own. */
const reportAreas: Record<string, keyof Areas> = {
  PYRJRN: 'pyrjrnPermissions',
  PFEPREPRO: 'payrollFundingEstimatePermissions',
  CASHREQ: 'cashRequirementsPermissions',
  AGYVNDJRNL: 'agencyVendorJournalPermissions',
  EESHFLDEDNOTTKN: 'eeShortfallNotTakenPermissions',
};

const AreasOf = class {
  constructor(permissionsOf: (code: string) => ComponentPermissions) {
    Object.assign(this, mapValues(areas, permissionsOf));
  }
} as new (
  permissionsOf: (code: string) => ComponentPermissions,
) => Areas;

/** What the user may see and change of a company's payroll, read from the entitlements when the payroll is opened. */
export class RestPayrollSecurity extends AreasOf {
  private readonly version: 0 | 1;

  constructor(
    permissionsOf: (code: string) => ComponentPermissions,
    private readonly accessGroups: boolean,
  ) {
    super(permissionsOf);
    this.version = permissionsOf(payCodes.version).enabled ? 1 : 0;
  }

  isVersion0(): boolean {
    return this.version === 0;
  }
  isVersion1(): boolean {
    return this.version === 1;
  }
  hasAccessGroups(): boolean {
    return this.accessGroups;
  }
  canSubmit(): boolean {
    return this.isEnabled(this.submissionPermissions);
  }
  hasAccessToPayrollAdmin(): boolean {
    return this.isEnabled(this.administrationPermissions);
  }
  hasViewAccessToWorkerNotesLink(): boolean {
    return this.workerNotesPermissions.visible;
  }
  hasFullAccessToWorkerNotesLink(): boolean {
    return this.workerNotesPermissions.enableFull;
  }

  isNoMask(area: ComponentPermissions): boolean {
    return !isMasked(area);
  }
  isEnabled({ enabled, enableFull }: ComponentPermissions): boolean {
    return enabled || enableFull;
  }

  /** At least the end of the numbers by which the tax office knows people. */
  showsTaxNumbers(): boolean {
    return seesEnd(this.ssnFederalIdPermissions);
  }

  /** On a pre-calculated check taxes are figures of the check; on others they are overrides of the worker's. */
  getWithholdingPermissions(isPrecalculated = false): ComponentPermissions {
    return isPrecalculated ? this.earningDeductionsPermissions : this.payrollOverridesPermissions;
  }

  /** The first area whose rights hide the figures of pay, if there is one. */
  private get hidingPay(): ComponentPermissions | undefined {
    return [this.payRateSalaryAmountsPermissions, this.payrollOverridesPermissions, this.earningDeductionsPermissions].find(
      (area) => area.masked,
    );
  }

  /** Whether totals of a company or a group of payees are hidden. */
  get areTotalsMasked(): boolean {
    const pay = [this.payRateSalaryAmountsPermissions, this.payrollOverridesPermissions, this.earningDeductionsPermissions];
    return areTotalsMasked(pay, this.companyCalculatedAmountsTotalsPermissions, this.isVersion1());
  }

  secureTotalAmountV1(total: { setTotalAmountSecurity(permissions: ComponentPermissions): void }): void {
    const hiding = this.hidingPay;
    if (hiding) total.setTotalAmountSecurity(hiding);
  }

  showPreProcReportItem(reportCode: string): boolean {
    if (this.isVersion0()) {
      const area = Object.hasOwn(reportAreas, reportCode) ? reportAreas[reportCode] : undefined;
      return area ? this[area].visible : true;
    }
    const rule = Object.hasOwn(reportRules, reportCode) ? reportRules[reportCode] : undefined;
    return rule ? hasTotals(this) && rule(this) : true;
  }
}

/** Waits for the entitlements: until then nobody knows what may be shown. Rejects when they have failed. */
export async function loadPayrollSecurity(caid: string): Promise<RestPayrollSecurity> {
  await inject(ClientEntitlementsService).waitForEntitlements();
  return payrollSecurityNow(caid);
}
/** As far as the entitlements are known by now; the rest is closed. */
export function payrollSecurityNow(caid: string): RestPayrollSecurity {
  const form = inject(ClientEntitlementsService).getFormSecurity(caid);
  const permissionsOf = (code: string) => {
    const permissions = form.getCompPerms(code);
    return amounts.includes(code) ? { ...permissions, masked: isMasked(permissions) } : permissions;
  };
  return new RestPayrollSecurity(permissionsOf, form.getAccessGroupInfo().hasAccessGroups);
}
