import type { PayPeriodStatus, TileHold } from '@vandrel/payroll/records';
import type { Key } from './texts/en';
import type { TilePayPeriod } from './tile-service';

/** The most important hold of the current payroll. */
export interface CurrentPayrollHold {
  /** True if the payroll cannot continue until this hold is removed. */
  isBlockingHold: boolean;
  /** True if the payroll waits for the company's wire transfer. */
  isWireHold: boolean;
  cta?: CardActionName;
  ctaLabel?: Key;
}

/** What the card's button does. */
export type CardActionName =
  'payrollCenter' | 'start' | 'details' | 'reports' | 'invoice' | 'release';

export interface CallToAction {
  /** Last part of the button's automation id, after the card's own id. */
  testId: string;
  kind: 'primary' | 'inline';
  text: Key;
  run: CardActionName;
}

const holdsByType: Readonly<Record<NonNullable<TileHold['type']>, CurrentPayrollHold>> = {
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
  // Types that this page doesn't know are treated as a review.
  return hold && (holdsByType[hold.type ?? 'REVIEW'] ?? holdsByType.REVIEW);
}

export interface CardFacts {
  payPeriod: TilePayPeriod | null;
  canShowHoldCta: boolean;
  hasReports: boolean;
}

const inlineButton = (testId: string, text: Key, run: CardActionName): CallToAction => ({
  testId,
  kind: 'inline',
  text,
  run,
});

const buttonsByStatus: Readonly<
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
      ? inlineButton('goToPayrollDetailsButton', 'payrollCard.details', 'details')
      : undefined,
  RELEASED: ({ hasReports }) =>
    hasReports
      ? inlineButton('goToPayrollReportsButton', 'payrollCard.reports', 'reports')
      : undefined,
};

/** Returns the button that the card shows for this payroll, if there is one. */
export function callToAction(facts: CardFacts): CallToAction | undefined {
  const { payPeriod, canShowHoldCta } = facts;
  if (!payPeriod)
    return inlineButton('goToPayrollCenterButton', 'payrollCard.toCenter', 'payrollCenter');
  const hold = holdOf(payPeriod);
  if (hold?.isBlockingHold) {
    const { cta, ctaLabel } = hold;
    if (!canShowHoldCta || !cta || !ctaLabel) return undefined;
    return inlineButton('ARHoldCTAButton', ctaLabel, cta);
  }
  const { payPeriodStatusId: status } = payPeriod;
  if (!status || !Object.hasOwn(buttonsByStatus, status)) return undefined;
  return buttonsByStatus[status](facts, hold);
}
