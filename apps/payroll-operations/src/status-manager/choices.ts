import { anyHoldReasonId } from './criteria';
import type { ChoiceItem } from './records';
import { HoldType, PayPeriodStatus } from './records';
import type { Key } from './texts/en';

type Named = readonly (readonly [value: ChoiceItem['value'], text: Key])[];

export const statuses = [
  [PayPeriodStatus.INITIAL, 'psm.status.INITIAL'],
  [PayPeriodStatus.ENTRY, 'psm.status.ENTRY'],
  [PayPeriodStatus.SUBMITTED, 'psm.status.SUBMITTED'],
  [PayPeriodStatus.PROCESSING, 'psm.status.PROCESSING'],
  [PayPeriodStatus.COMPLETED, 'psm.status.COMPLETED'],
] as const satisfies Named;

export const holdReasons = [
  [anyHoldReasonId, 'psm.hold.any'],
  [HoldType.REVIEW, 'psm.hold.REVIEW'],
  [HoldType.RISK, 'psm.hold.RISK'],
  [HoldType.INVOICE, 'psm.hold.INVOICE'],
  [HoldType.FIRST_PAYROLL, 'psm.hold.FIRST_PAYROLL'],
  [HoldType.LATE, 'psm.hold.LATE'],
] as const satisfies Named;

export const serviceModels = [
  ['DEDICATED', 'psm.model.DEDICATED'],
  ['TEAM', 'psm.model.TEAM'],
  ['SELF', 'psm.model.SELF'],
  ['PEO', 'psm.model.PEO'],
] as const satisfies Named;

/**
 * Returns the choice's name in the user's language. If the page doesn't know the choice, it returns
 * the value.
 */
export const choiceText = (
  named: Named,
  value: ChoiceItem['value'] | undefined,
  text: (key: Key) => string,
): string => {
  const [, key] = named.find(([one]) => String(one) === String(value)) ?? [];
  return key ? text(key) : `${value ?? ''}`;
};
