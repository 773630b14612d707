import type { OnsitePrintFlags, OnsitePrintKinds } from '@vandrel/payroll/records';
import type { PayrollCheck } from '../../model/payroll-check';
import type { PayrollState } from '../../state/payroll-state';

/**
 * True if the user may print checks. The documents show pay, so users without the right to see pay
 * can't print.
 */
export const canPrintChecks = ({ payrollSecurity: security, isPayMasked }: PayrollState): boolean =>
  security !== undefined &&
  !isPayMasked &&
  security.isEnabled(security.printChecksOnsitePermissions);

type Output = 'checkStub' | 'printCheck' | 'updateYTD' | 'updateYTDCheckStub';

/** How a check is delivered, by its print content and location. The first matching row applies. */
const outputs: readonly { content: string; location: string; output: Output }[] = [
  { content: 'NEGOTIABLE_CHECK', location: 'VANDREL', output: 'checkStub' },
  { content: 'NON_NEGOTIABLE_CHECK', location: 'VANDREL', output: 'checkStub' },
  { content: 'NEGOTIABLE_CHECK', location: 'COMPANY_POST_PROCESSING', output: 'printCheck' },
  { content: 'NON_NEGOTIABLE_CHECK', location: 'COMPANY_POST_PROCESSING', output: 'printCheck' },
  { content: 'NEGOTIABLE_CHECK', location: 'COMPANY', output: 'printCheck' },
  { content: 'REPORTS_ONLY', location: 'VANDREL', output: 'updateYTD' },
  { content: 'CHECK_STUB_ONLY', location: 'VANDREL', output: 'updateYTDCheckStub' },
];

type PrintedCheck = Pick<PayrollCheck, 'checkParameters' | 'getIsManual' | 'getIsPrecalc'>;

export function getPrintOutputDisplay(check: PrintedCheck): Output | undefined {
  const { printContentType, printLocationType } = check.checkParameters;
  if (!printContentType || !(check.getIsManual() || check.getIsPrecalc())) return undefined;
  const match = outputs.find(
    ({ content, location }) =>
      content === printContentType.value &&
      (!printLocationType || location === printLocationType.value),
  );
  return match?.output;
}

/**
 * True for the stub of a direct deposit that the company prints after processing. It doesn't count
 * as a check that the company prints.
 */
export const isDepositStub = ({
  depositInstructions,
  isDirectDepositBlocked,
  checkParameters,
}: PayrollCheck): boolean =>
  depositInstructions.length > 0 &&
  !isDirectDepositBlocked &&
  checkParameters.printLocationType?.value === 'COMPANY_POST_PROCESSING';

/**
 * Returns the print settings after some checks were excluded. A kind is no longer printed as a
 * whole once one of its checks is excluded. Undefined if nothing changes.
 */
export function remainingPrintKinds(flags: OnsitePrintFlags): OnsitePrintKinds | undefined {
  const isNegotiableOnly = flags.negotiableOnlyFlag ?? false;
  const excludedVendorChecks = flags.unFlaggedVendorChecksCount ?? 0;
  const excludedNegotiable = {
    regular: flags.unFlaggedWorkerNegotiableRegularChecksCount ?? 0,
    precalc: flags.unFlaggedWorkerNegotiablePreCalcChecksCount ?? 0,
  };
  const excluded = isNegotiableOnly
    ? excludedNegotiable
    : {
        regular: flags.unFlaggedWorkerRegularChecksCount ?? 0,
        precalc: flags.unFlaggedWorkerPreCalcChecksCount ?? 0,
      };
  const regularChecks = Boolean(flags.regularFlag) && excluded.regular === 0;
  const preCalculatedChecks = Boolean(flags.precalcFlag) && excluded.precalc === 0;
  const vendorChecks = Boolean(flags.manualVendorFlag) && excludedVendorChecks === 0;
  const negotiableChecksOnly =
    isNegotiableOnly &&
    excludedNegotiable.regular + excludedNegotiable.precalc === 0 &&
    (regularChecks || preCalculatedChecks);
  const isSame =
    regularChecks === Boolean(flags.regularFlag) &&
    preCalculatedChecks === Boolean(flags.precalcFlag) &&
    vendorChecks === Boolean(flags.manualVendorFlag) &&
    negotiableChecksOnly === isNegotiableOnly;
  if (isSame) return undefined;
  const { automatedVendorFlag = false, agencyFlag = false } = flags;
  const automatic = { automatedVendorChecks: automatedVendorFlag, agencyChecks: agencyFlag };
  return { negotiableChecksOnly, regularChecks, preCalculatedChecks, vendorChecks, ...automatic };
}
