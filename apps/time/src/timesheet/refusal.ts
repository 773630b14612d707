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
const disabled: readonly TimesheetError[] = [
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
  const isTooMuch = codes.includes(MAXIMUMNEGATIVEBALANCE);
  const known =
    (ErrorCodes?.some((code) => disabled.includes(code)) &&
      message(
        'app.time.employee.timesheet.disabled',
        'app.time.employee.timesheet.disabledTitle',
      )) ||
    (ErrorCodes?.includes(TIMESHEETENTRYPAYTYPEREQUIRESORGSELECTIONS) &&
      message(
        'app.time.employee.timesheet.requiredOrgs',
        'app.time.employee.timesheet.requiredOrgsTitle',
      ));
  const said = error.messageGroup?.messages.length
    ? error.messageGroup.messages
    : [message('app.time.employee.timesheet.refused')];
  const others = isTooMuch ? [message('app.time.employee.timesheet.maxNegative')] : said;
  const messages = [...(known ? [known] : []), ...(known && codes.length === 1 ? [] : others)];
  return {
    messages,
    mustReload: isTooMuch || Boolean(known),
    payTypes: RejectedNonWorkTypes ?? [],
  };
}
