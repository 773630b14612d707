import { anyHoldReasonId } from './criteria';
import type { ChoiceItem } from './records';
import { HoldType, PayPeriodStatus } from './records';
import type { Key } from './texts/en';

export type NamedChoices = readonly { value: ChoiceItem['value']; text: Key }[];

export const statuses = [
  { value: PayPeriodStatus.INITIAL, text: 'psm.status.INITIAL' },
  { value: PayPeriodStatus.ENTRY, text: 'psm.status.ENTRY' },
  { value: PayPeriodStatus.SUBMITTED, text: 'psm.status.SUBMITTED' },
  { value: PayPeriodStatus.PROCESSING, text: 'psm.status.PROCESSING' },
  { value: PayPeriodStatus.COMPLETED, text: 'psm.status.COMPLETED' },
] as const satisfies NamedChoices;

export const holdReasons = [
  { value: anyHoldReasonId, text: 'psm.hold.any' },
  { value: HoldType.REVIEW, text: 'psm.hold.REVIEW' },
  { value: HoldType.RISK, text: 'psm.hold.RISK' },
  { value: HoldType.INVOICE, text: 'psm.hold.INVOICE' },
  { value: HoldType.FIRST_PAYROLL, text: 'psm.hold.FIRST_PAYROLL' },
  { value: HoldType.LATE, text: 'psm.hold.LATE' },
] as const satisfies NamedChoices;

export const serviceModels = [
  { value: 'DEDICATED', text: 'psm.model.DEDICATED' },
  { value: 'TEAM', text: 'psm.model.TEAM' },
  { value: 'SELF', text: 'psm.model.SELF' },
  { value: 'PEO', text: 'psm.model.PEO' },
] as const satisfies NamedChoices;

/**
 * Returns the choice's name in the user's language. If the page doesn't know the choice, it returns
 * the value.
 */
export const choiceText = (
  choices: NamedChoices,
  value: ChoiceItem['value'] | undefined,
  text: (key: Key) => string,
): string => {
  const choice = choices.find((one) => String(one.value) === String(value));
  return choice ? text(choice.text) : `${value ?? ''}`;
};
