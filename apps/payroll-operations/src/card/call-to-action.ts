import type { PayPeriodStatus, TileHold } from '@vandrel/payroll/records';
import type { Key } from './texts/en';
import type { TilePayPeriod } from './tile-service';

/** The most important hold of the current payroll. */
export interface CurrentPayrollHold {
  /** True if the payroll cannot continue until this hold is removed. */
  isBlockingHold: boolean;
  /** True if the payroll waits for the company's wire transfer. */
  isWireHold: boolean;
  cta?: CallToAction['run'];
  ctaLabel?: Key;
}

export type Way = 'payrollCenter' | 'start' | 'details' | 'reports' | 'invoice' | 'release';

export interface CallToAction {
  /** Last part of the button's automation id, after the card's own id. */
  testId: string;
  kind: 'primary' | 'inline';
  text: Key;
  run: Way;
}

const holds: Readonly<Record<NonNullable<TileHold['type']>, CurrentPayrollHold>> = {
  INVOICE: {
    isBlockingHold: true,
    isWireHold: false,
    cta: 'invoice',
    ctaLabel: 'payrollCard.payInvoice',
  },
  RELEASE: {
    isBlockingHold: true,
    isWireHold: false,
    cta: 'release',
    ctaLabel: 'payrollCard.release',
  },
  WIRE: { isBlockingHold: false, isWireHold: true },
  REVIEW: { isBlockingHold: false, isWireHold: false },
};

export function holdOf(payPeriod: TilePayPeriod | null): CurrentPayrollHold | undefined {
  const [hold] = payPeriod?.holds ?? [];
  return hold && (holds[hold.type ?? 'REVIEW'] ?? holds.REVIEW);
}

export interface CardFacts {
  payPeriod: TilePayPeriod | null;
  canShowHoldCta: boolean;
  hasReports: boolean;
}

const inline = (testId: string, text: Key, run: Way): CallToAction => ({
  testId,
  kind: 'inline',
  text,
  run,
});

const byStatus: Readonly<
  Record<
    PayPeriodStatus,
    (facts: CardFacts, hold: CurrentPayrollHold | undefined) => CallToAction | undefined
  >
> = {
  INITIAL: () => ({
    testId: 'statusIndicator.button',
    kind: 'primary',
    text: 'payrollCard.start',
    run: 'start',
  }),
  ENTRY: () => ({
    testId: 'statusIndicator.button',
    kind: 'primary',
    text: 'payrollCard.resume',
    run: 'start',
  }),
  SUBMITTED: ({ payPeriod }, hold) =>
    payPeriod?.hasTimeDelay || hold
      ? inline('goToPayrollDetailsButton', 'payrollCard.details', 'details')
      : undefined,
  RELEASED: ({ hasReports }) =>
    hasReports ? inline('goToPayrollReportsButton', 'payrollCard.reports', 'reports') : undefined,
};

/** Returns the button that the card shows for this payroll, if there is one. */
export function callToAction(facts: CardFacts): CallToAction | undefined {
  const { payPeriod, canShowHoldCta } = facts;
  if (!payPeriod) return inline('goToPayrollCenterButton', 'payrollCard.toCenter', 'payrollCenter');
  const hold = holdOf(payPeriod);
  if (hold?.isBlockingHold) {
    const { cta, ctaLabel } = hold;
    return canShowHoldCta && cta && ctaLabel ? inline('ARHoldCTAButton', ctaLabel, cta) : undefined;
  }
  const { payPeriodStatusId: status } = payPeriod;
  return status && Object.hasOwn(byStatus, status) ? byStatus[status](facts, hold) : undefined;
}
