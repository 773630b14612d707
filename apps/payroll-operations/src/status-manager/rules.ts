import {
  HoldClassification,
  holdTypesUntilPaid,
  isAmong,
  PayPeriodStatus,
  type PayrollAction,
  type PayrollInfo,
  type PayrollManagerUser,
} from './records';

const isCompleted = ({ payPeriodStatus }: PayrollInfo) =>
  isAmong([PayPeriodStatus.COMPLETED], payPeriodStatus?.id);
export const hasTimeDelay = ({ payrollTimeDelayExpirationTs: until }: PayrollInfo) =>
  Boolean(until && new Date(until) > new Date());

/**
 * True if the user may remove this hold and comment on it. This depends on the type of hold and on
 * the company. If the service sends no types, all are allowed, except holds that end when the
 * company pays.
 */
export const canDecideOnHold = (
  { holdTypes, servesPeo = true }: PayrollManagerUser,
  { hold, isPEOPayroll }: PayrollInfo,
) =>
  hold !== undefined &&
  !isAmong(holdTypesUntilPaid, hold.type?.id) &&
  (!holdTypes || isAmong(holdTypes, hold.type?.id)) &&
  (servesPeo || !isPEOPayroll);
/** False if the service left out the company. No change can be sent then. */
const isNamed = ({ client }: PayrollInfo) => client.accountNumber !== '';

/** True if the row can be selected, to change several payrolls at once. */
export const isSelectable = (user: PayrollManagerUser, payroll: PayrollInfo) =>
  isNamed(payroll) &&
  !payroll.modificationPending &&
  !isCompleted(payroll) &&
  (canDecideOnHold(user, payroll) || hasTimeDelay(payroll));

/**
 * Returns what the user can do with the hold's comment. `undefined`: there is no hold, or no
 * comment and the user can't write one.
 */
export function commentAction(
  user: PayrollManagerUser,
  payroll: PayrollInfo,
): 'VIEW' | 'ADD' | undefined {
  const { hold } = payroll;
  if (!hold) return undefined;
  if (hold.comment) return 'VIEW';
  return canComment(user, payroll) ? 'ADD' : undefined;
}
export const canComment = (user: PayrollManagerUser, payroll: PayrollInfo) =>
  isNamed(payroll) && canDecideOnHold(user, payroll);

type Action = keyof typeof PayrollAction;
/** Actions that are disabled while an earlier change of the payroll is being processed. */
export const changingActions: readonly Action[] = [
  'ADD_HOLD_COMMENT',
  'PUT_ON_HOLD',
  'REMOVE_HOLD',
  'REMOVE_TIME_DELAY',
];

export function actionsOf(user: PayrollManagerUser, payroll: PayrollInfo): Action[] {
  const comment = commentAction(user, payroll);
  const isKnown = isNamed(payroll);
  const isOpen = isKnown && !isCompleted(payroll);
  const offered: Partial<Record<Action, boolean>> = {
    REMOVE_HOLD: isOpen && canDecideOnHold(user, payroll),
    REMOVE_TIME_DELAY: isOpen && hasTimeDelay(payroll),
    PUT_ON_HOLD: isOpen && !payroll.hold && (user.servesPeo !== false || !payroll.isPEOPayroll),
    VIEW_HOLD_COMMENT: comment === 'VIEW',
    ADD_HOLD_COMMENT: comment === 'ADD',
    VIEW_WIRE_TRANSFER_INFO: isKnown && payroll.hold?.classification === HoldClassification.RISK,
    VIEW_RELATIONSHIPS: isKnown,
    VIEW_COMBINED_PAYROLLS: isKnown,
    GET_MORE: true,
    GO_TO_QUON: isKnown,
  };
  return Object.entries(offered).flatMap(([action, isOffered]) =>
    isOffered ? [action as Action] : [],
  );
}
