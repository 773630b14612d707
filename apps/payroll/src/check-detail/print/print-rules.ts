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
const outputs: readonly (readonly [content: string, location: string, output: Output])[] = [
  ['NEGOTIABLE_CHECK', 'VANDREL', 'checkStub'],
  ['NON_NEGOTIABLE_CHECK', 'VANDREL', 'checkStub'],
  ['NEGOTIABLE_CHECK', 'COMPANY_POST_PROCESSING', 'printCheck'],
  ['NON_NEGOTIABLE_CHECK', 'COMPANY_POST_PROCESSING', 'printCheck'],
  ['NEGOTIABLE_CHECK', 'COMPANY', 'printCheck'],
  ['REPORTS_ONLY', 'VANDREL', 'updateYTD'],
  ['CHECK_STUB_ONLY', 'VANDREL', 'updateYTDCheckStub'],
];

type Printed = Pick<PayrollCheck, 'checkParameters' | 'getIsManual' | 'getIsPrecalc'>;

export function getPrintOutputDisplay(check: Printed): Output | undefined {
  const { printContentType: content, printLocationType: location } = check.checkParameters;
  if (!content || !(check.getIsManual() || check.getIsPrecalc())) return undefined;
  return outputs.find(
    ([what, where]) => what === content.value && (!location || where === location.value),
  )?.[2];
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
  const { negotiableOnlyFlag: isNegotiableOnly = false, unFlaggedVendorChecksCount: vendors = 0 } =
    flags;
  const negotiable = {
    regular: flags.unFlaggedWorkerNegotiableRegularChecksCount ?? 0,
    precalc: flags.unFlaggedWorkerNegotiablePreCalcChecksCount ?? 0,
  };
  const counts = isNegotiableOnly
    ? negotiable
    : {
        regular: flags.unFlaggedWorkerRegularChecksCount ?? 0,
        precalc: flags.unFlaggedWorkerPreCalcChecksCount ?? 0,
      };
  const regularChecks = Boolean(flags.regularFlag) && counts.regular === 0;
  const preCalculatedChecks = Boolean(flags.precalcFlag) && counts.precalc === 0;
  const vendorChecks = Boolean(flags.manualVendorFlag) && vendors === 0;
  const isLeft =
    negotiable.regular + negotiable.precalc > 0 || !(regularChecks || preCalculatedChecks);
  const negotiableChecksOnly = isNegotiableOnly && !isLeft;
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
