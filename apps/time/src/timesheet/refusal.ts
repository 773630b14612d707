import { type AnyMessage, VandrelMessage } from '@vandrel/framework/messages';
import { TimeRefusal } from '@vandrel/time/account';
import { type TimesheetError, timesheetErrors } from '@vandrel/time/codes';
import type { TimesheetAnswer } from '@vandrel/time/timesheets';
import type { Key } from './texts/en';

const {
  TIMESLICEPRETIMESHEETSUBMITDISABLED,
  TIMESLICEPRENONWORKTIMESHEETSUBMITDISABLED,
  TIMESLICEPREWORKTIMESHEETSUBMITDISABLED,
  TIMESHEETENTRYPAYTYPEREQUIRESORGSELECTIONS,
  MAXIMUMNEGATIVEBALANCE,
} = timesheetErrors;
const disabledErrors: readonly TimesheetError[] = [
  TIMESLICEPRETIMESHEETSUBMITDISABLED,
  TIMESLICEPRENONWORKTIMESHEETSUBMITDISABLED,
  TIMESLICEPREWORKTIMESHEETSUBMITDISABLED,
];

const message = (text: Key, header?: Key) =>
  new VandrelMessage(undefined, text, 'ERROR', [], header);

/**
 * The messages for a refused timesheet. `mustReload` is true if the user has to continue from the
 * stored entries.
 */
export interface TimesheetRefusal {
  messages: readonly AnyMessage[];
  mustReload: boolean;
  /** The ids of pay types that the service has refused. */
  payTypes: readonly number[];
}

export function timesheetRefusalOf(error: unknown): TimesheetRefusal | undefined {
  if (!(error instanceof TimeRefusal)) return undefined;
  const { ErrorCodes, ErrorCode, RejectedNonWorkTypes } = error.answer as TimesheetAnswer;
  const codes = ErrorCodes ?? (ErrorCode ? [ErrorCode] : []);
  const settingsMessage = settingsMessageFor(ErrorCodes ?? []);
  const isBalanceExceeded = codes.includes(MAXIMUMNEGATIVEBALANCE);
  const otherMessages = isBalanceExceeded
    ? [message('app.time.employee.timesheet.maxNegative')]
    : serviceMessagesOf(error);
  const messages = () => {
    if (!settingsMessage) return otherMessages;
    return codes.length === 1 ? [settingsMessage] : [settingsMessage, ...otherMessages];
  };
  return {
    messages: messages(),
    mustReload: isBalanceExceeded || settingsMessage !== undefined,
    payTypes: RejectedNonWorkTypes ?? [],
  };
}

/** Returns a message if the company's settings have changed since the timesheet was opened. */
function settingsMessageFor(codes: readonly TimesheetError[]): VandrelMessage | undefined {
  if (codes.some((code) => disabledErrors.includes(code)))
    return message(
      'app.time.employee.timesheet.disabled',
      'app.time.employee.timesheet.disabledTitle',
    );
  if (codes.includes(TIMESHEETENTRYPAYTYPEREQUIRESORGSELECTIONS))
    return message(
      'app.time.employee.timesheet.requiredOrgs',
      'app.time.employee.timesheet.requiredOrgsTitle',
    );
  return undefined;
}

function serviceMessagesOf({ messageGroup }: TimeRefusal): readonly AnyMessage[] {
  return messageGroup?.messages.length
    ? messageGroup.messages
    : [message('app.time.employee.timesheet.refused')];
}
