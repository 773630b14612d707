import {
  ClientEntitlementsService,
  type ComponentPermissions,
} from '@vandrel/framework/entitlements';
import { inject } from '@vandrel/framework/injector';
import { canSeeLastDigits, isMasked } from '@vandrel/framework/rights';
import { areTotalsMasked, payRightCodes } from '../service/pay-rights';

/** True if the user may see the amounts. Masked ones are enough if the user may change them. */
const isUsable = ({ visible, enabled, masked }: ComponentPermissions) =>
  visible && (enabled || !masked);

type Rule = (security: RestPayrollSecurity) => boolean;
const hasTotals: Rule = ({ companyCalculatedAmountsTotalsPermissions: totals }) =>
  (totals.enabled || totals.enableFull) && !totals.masked;
const seesPay: Rule = (security) =>
  security.isNoMask(security.payRateSalaryAmountsPermissions) &&
  security.isNoMask(security.payrollOverridesPermissions);

/** Who may see each report with version 1 of the rights, by report code. Totals must be visible too. */
const version1ReportRules: Record<string, Rule> = {
  PYRJRN: (security) =>
    isUsable(security.earningDeductionsPermissions) &&
    seesPay(security) &&
    canSeeLastDigits(security.workerBankAccountNumbersPermissions),
  PFEPREPRO: (security) => security.hasAccessToPayrollAdmin(),
  CASHREQ: (security) => canSeeLastDigits(security.companyBankAccountNumbersPermissions),
  AGYVNDJRNL: ({ agencyAdministrationPermissions, vendorAdministrationPermissions }) =>
    [agencyAdministrationPermissions, vendorAdministrationPermissions].every(
      (area) => isUsable(area) || area.enableFull,
    ),
  EESHFLDEDNOTTKN: (security) =>
    security.isNoMask(security.ssnFederalIdPermissions) &&
    seesPay(security) &&
    isUsable(security.earningDeductionsPermissions),
  JOB: seesPay,
  LABOR: seesPay,
};
/** With version 0, each report has its own right. */
const version0ReportRules: Record<string, Rule> = {
  PYRJRN: ({ pyrjrnPermissions }) => pyrjrnPermissions.visible,
  PFEPREPRO: ({ payrollFundingEstimatePermissions }) => payrollFundingEstimatePermissions.visible,
  CASHREQ: ({ cashRequirementsPermissions }) => cashRequirementsPermissions.visible,
  AGYVNDJRNL: ({ agencyVendorJournalPermissions }) => agencyVendorJournalPermissions.visible,
  EESHFLDEDNOTTKN: ({ eeShortfallNotTakenPermissions }) => eeShortfallNotTakenPermissions.visible,
};

/**
 * What the user may see and change in a company's payroll. It is read from the entitlements when
 * the payroll is opened.
 */
export class RestPayrollSecurity {
  // TypeScript sets the constructor’s parameters before these fields, because
  // `useDefineForClassFields` is off.
  readonly earningDeductionsPermissions = this.amountsOf(payRightCodes.calculated);
  readonly payRateSalaryAmountsPermissions = this.amountsOf(payRightCodes.pay);
  readonly payrollOverridesPermissions = this.amountsOf(payRightCodes.overrides);
  readonly companyCalculatedAmountsTotalsPermissions = this.amountsOf(payRightCodes.totals);
  readonly workerBankAccountNumbersPermissions = this.permissionsOf(payRightCodes.workerAccounts);
  readonly companyBankAccountNumbersPermissions = this.permissionsOf(payRightCodes.companyAccounts);
  readonly directDepositPermissions = this.permissionsOf('V1_DIRECT_DEPOSIT');
  readonly agencyAdministrationPermissions = this.permissionsOf('V1_AGENCY_ADMINISTRATION');
  readonly vendorAdministrationPermissions = this.permissionsOf('V1_VENDOR_ADMINISTRATION');
  readonly ssnFederalIdPermissions = this.permissionsOf(payRightCodes.taxIds);
  readonly printChecksOnsitePermissions = this.permissionsOf('PAYROLL_PRINT_CHECKS_ONSITE');
  readonly preprocessingReportsPermissions = this.permissionsOf('PAYROLL_PREPROCESSING_REPORTS');
  readonly customPreprocessingReportsPermissions = this.permissionsOf(
    'PAYROLL_CUSTOM_PREPROCESSING_REPORTS',
  );
  readonly workerNotesPermissions = this.permissionsOf(payRightCodes.notes);
  readonly administrationPermissions = this.permissionsOf('PAYROLL_ADMINISTRATION');
  readonly submissionPermissions = this.permissionsOf('PAYROLL_SUBMISSION');
  readonly pyrjrnPermissions = this.permissionsOf('V0_PAYROLL_JOURNAL');
  readonly payrollFundingEstimatePermissions = this.permissionsOf('V0_PAYROLL_FUNDING_ESTIMATE');
  readonly cashRequirementsPermissions = this.permissionsOf('V0_CASH_REQUIREMENTS');
  readonly agencyVendorJournalPermissions = this.permissionsOf('V0_AGENCY_VENDOR_JOURNAL');
  readonly eeShortfallNotTakenPermissions = this.permissionsOf('V0_SHORTFALL_NOT_TAKEN');
  /** The firm’s newer rights are version 1, and the older ones version 0. */
  private readonly hasVersion1Rights = this.permissionsOf(payRightCodes.version).enabled;

  constructor(
    private readonly permissionsOf: (code: string) => ComponentPermissions,
    private readonly accessGroups: { hasAccessGroups: boolean },
  ) {}

  /** Amounts can't be partly visible, so a partly hidden one is hidden completely. */
  private amountsOf(code: string): ComponentPermissions {
    const permissions = this.permissionsOf(code);
    return { ...permissions, masked: isMasked(permissions) };
  }

  isVersion0(): boolean {
    return !this.hasVersion1Rights;
  }
  isVersion1(): boolean {
    return this.hasVersion1Rights;
  }
  hasAccessGroups(): boolean {
    return this.accessGroups.hasAccessGroups;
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

  /** True if the user may see at least the last digits of tax numbers. */
  showsTaxNumbers(): boolean {
    return canSeeLastDigits(this.ssnFederalIdPermissions);
  }

  /**
   * Returns the right for taxes. On a pre-calculated check, they count as figures of the check. On
   * others, they override the worker's settings.
   */
  getWithholdingPermissions(isPrecalculated = false): ComponentPermissions {
    return isPrecalculated ? this.earningDeductionsPermissions : this.payrollOverridesPermissions;
  }

  /** The rights for pay, and for the figures that it is calculated from. */
  private get pay(): readonly ComponentPermissions[] {
    return [
      this.payRateSalaryAmountsPermissions,
      this.payrollOverridesPermissions,
      this.earningDeductionsPermissions,
    ];
  }
  get areTotalsMasked(): boolean {
    return areTotalsMasked(
      this.pay,
      this.companyCalculatedAmountsTotalsPermissions,
      this.hasVersion1Rights,
    );
  }
  /**
   * Gives a total the permissions by which it masks its amount. Does nothing if the user may see
   * the total.
   */
  secureTotalAmountV1(total: {
    setTotalAmountSecurity(permissions: ComponentPermissions): void;
  }): void {
    const hiddenPay = this.pay.find(({ masked }) => masked);
    if (hiddenPay) total.setTotalAmountSecurity(hiddenPay);
  }

  showPreProcReportItem(reportCode: string): boolean {
    const rules = this.hasVersion1Rights ? version1ReportRules : version0ReportRules;
    if (!Object.hasOwn(rules, reportCode)) return true;
    return rules[reportCode]!(this) && (!this.hasVersion1Rights || hasTotals(this));
  }
}

/**
 * Loads the user's rights. Wait for it before you show any figure. Rejects if the entitlements
 * can't be loaded.
 */
export async function loadPayrollSecurity(caid: string): Promise<RestPayrollSecurity> {
  await inject(ClientEntitlementsService).waitForEntitlements();
  return payrollSecurityNow(caid);
}
/** Returns the rights that are known now. Everything else is denied. */
export function payrollSecurityNow(caid: string): RestPayrollSecurity {
  const form = inject(ClientEntitlementsService).getFormSecurity(caid);
  return new RestPayrollSecurity((code) => form.getCompPerms(code), form.getAccessGroupInfo());
}
