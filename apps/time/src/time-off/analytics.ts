import { analytics, type Dimensions } from '@vandrel/framework/analytics';
import type { RemoteOperationError } from '@vandrel/framework/errors';
import { type AnyMessage, messageStatusOf, messageTextOf } from '@vandrel/framework/messages';
import type { UtcDateTime } from '@vandrel/time/records';
import type { ShownRequest, TimeOffStatus } from '@vandrel/time/time-off';
import { kebabCase } from 'es-toolkit';
import { leavePromptText } from '../time-card/time-card-analytics';

const root = 'Time Off';
const places = {
  summary: `${root}: Summary Tab`,
  requests: `${root}: Requests Tab`,
  form: `${root}: Request Form`,
  buyoutForm: `${root}: Buyout Request Form`,
  submitted: `${root}: Requests Tab: Submitted Request`,
  dashboard: 'Dashboard',
  calendar: 'Time & Attendance: Calendar',
};
const formLeft = { back: 'Request Form: Back', other: 'Request Form: Unknown' };
const tile = 'Time Off Tile';
const platform = 'QuonTime';

const viewOf = (isUpcoming: boolean) => (isUpcoming ? 'Upcoming' : 'History');
const countOf = (count: number, isUpcoming: boolean) => `${count} ${viewOf(isUpcoming)} Requests`;
const day = 86_400_000;
const daysSince = (submitted: UtcDateTime) =>
  `${Math.floor((Date.now() - Date.parse(submitted)) / day)} Days Since Submit`;

const statuses: Readonly<Record<string, string>> = {
  requested: 'Pending',
  'cancellation-requested': 'Cancel Pending',
  approved: 'Approved',
  'partially-approved': 'Part Approved',
  'cancellation-partially-approved': 'Updated',
  denied: 'Denied',
  'cancellation-approved': 'Cancelled',
  'cancellation-denied': 'Cancellation Denied',
};
/** Returns the name of the status in the firm's statistics. */
const statusText = (status: TimeOffStatus | (string & {})): string =>
  statuses[kebabCase(status)] ?? status;

export const messagesOf = (error: unknown): readonly AnyMessage[] =>
  (error as RemoteOperationError | undefined)?.messageGroup?.messages ?? [];
const codeOf = (message: AnyMessage) => message.messageId;

interface Result {
  isSuccess: boolean;
  messages: readonly AnyMessage[];
}

/** Returns the result of a request, based on the service's messages. */
function resultOf({ isSuccess, messages }: Result) {
  const warnings = messages.filter((one) => messageStatusOf(one) === 'WARNING').length;
  const errors = messages.filter((one) => messageStatusOf(one) === 'ERROR');
  const withWarnings = warnings > 0 ? ' with Warnings' : '';
  const withErrors = errors.length > 0 ? ' with Errors' : withWarnings;
  const status = isSuccess ? `Success${withErrors}` : `Fail${withWarnings}`;
  return { status, warnings, errors: errors.length, codes: errors.map(codeOf).join(', ') || null };
}

const resultDimensions = (result: Result): Dimensions => {
  const { status, warnings, errors, codes } = resultOf(result);
  return {
    outcome: status,
    ERROR_COUNT: errors,
    79: warnings,
    TRANSACTION_ID: Date.now(),
    ERROR_WARNINGS_COUNT: errors + warnings,
    90: codes,
    METRIC16: errors + warnings,
  };
};
const errorEvents = (messages: readonly AnyMessage[], action: string, location: string) => {
  const { warnings, errors, codes } = resultOf({ isSuccess: false, messages });
  return messages.map((message) => ({
    action: 'Error Displayed',
    label: `Error Reason: ${action}`,
    value: 1,
    ERROR_MESSAGE: messageTextOf(message),
    APP_LOCATION: location,
    SUBMIT_RESULT: 'Fail',
    ERROR_COUNT: errors,
    ERROR_WARNINGS_COUNT: errors + warnings,
    TRANSACTION_ID: Date.now(),
    METRIC16: 1,
    79: warnings,
    90: codes,
  }));
};

const searchLabel = (searched: string) => {
  if (/^\d+$/.test(searched)) return 'Numeric Only';
  return /^[a-z]+$/i.test(searched) ? 'Alpha Only' : 'Alphanumeric';
};
const requestsTab = (isUpcoming: boolean) => ({
  TIMEOFF_TILE: tile,
  APP_LOCATION: places.requests,
  searchPresence: 'Yes',
  previousFilters: viewOf(isUpcoming),
  area: undefined,
});

type Cause = string | undefined;

/** How many requests one view of the list has. */
interface RequestCounts {
  /** The requests on the open page. */
  shownCount: number;
  total: number;
  isUpcoming: boolean;
}

interface Buyout {
  /** The name of the type of time off. */
  typeName: string;
  hours: number;
  note: string;
}

export const timeOffAnalytics = analytics(
  { category: 'Time Off', area: tile, inside: platform },
  {
    load: {
      action: 'Tile Load',
      category: 'Asset Load',
      label: 'Time Off',
      APP_LOCATION: places.calendar,
    },
    leave: (location: string = places.summary) => ({
      action: 'Sub-Navigation',
      label: 'Exit',
      APP_LOCATION: location,
    }),
    leaveForm: { action: 'Sub-Navigation', label: 'Exit', APP_LOCATION: places.form },
    openRequests: { action: 'Sub-Navigation', label: 'Requests', APP_LOCATION: places.summary },
    leaveRequests: (
      { shownCount, total, isUpcoming }: RequestCounts,
      { isToSummary }: { isToSummary: boolean },
    ) => ({
      ...requestsTab(isUpcoming),
      action: 'Sub-Navigation',
      label: isToSummary ? 'Summary' : 'Exit',
      shown: countOf(shownCount, isUpcoming),
      total: countOf(total, isUpcoming),
      ...(!isToSummary && { controlText: formLeft.other }),
    }),
    openRequest: (request: ShownRequest, { shownCount, total, isUpcoming }: RequestCounts) => {
      const { DateTimeSubmitted, StatusType, IsBuyoutRequest, PayTypeName } = request;
      return {
        ...requestsTab(isUpcoming),
        action: 'View Submitted Request',
        label: `Request Status: ${statusText(StatusType)}`,
        timeSpan: DateTimeSubmitted && daysSince(DateTimeSubmitted),
        leadsTo: places.submitted,
        shown: countOf(shownCount, isUpcoming),
        total: countOf(total, isUpcoming),
        detail: IsBuyoutRequest ? 'Buyout' : PayTypeName,
        status: statusText(StatusType),
        ...(IsBuyoutRequest && { subject: PayTypeName }),
      };
    },
    backToRequests: { action: 'Sub-Navigation', label: 'Requests', APP_LOCATION: places.submitted },
    search: (searched: string, { shownCount: foundCount, total, isUpcoming }: RequestCounts) => ({
      ...requestsTab(isUpcoming),
      action: searched ? 'Search Submitted Requests' : 'Clear Submitted Request Search',
      label: searchLabel(searched),
      65: foundCount,
      shown: foundCount,
      total,
    }),

    send: (
      label: string,
      days: number,
      result: 'Success' | 'Fail',
      messages: readonly AnyMessage[],
      isKept: boolean,
    ) => {
      const count = messages.length;
      return [
        {
          action: 'Request Time Off: Submit',
          label,
          value: count,
          TIMEOFF_TILE: tile,
          area: undefined,
          APP_LOCATION: places.form,
          SUBMIT_RESULT: result,
          DAYS_REQUESTED: days,
          ERROR_COUNT: count,
          79: count,
          ERROR_WARNINGS_COUNT: count,
          METRIC16: count,
          TRANSACTION_ID: Date.now(),
          detail: isKept ? 'Kept' : 'Changed',
        },
        ...errorEvents(messages, 'Request Time Off: Submit', places.form),
      ];
    },

    openBuyout: (location: string = places.summary) => ({
      action: 'Request Time Off Buyout: Initiate',
      label: '',
      APP_LOCATION: location,
      leadsTo: places.buyoutForm,
    }),
    leaveBuyout: (cause: Cause) => ({
      action: cause === 'back' ? 'Sub-Navigation' : 'Request Buyout: Cancel',
      label: cause === 'back' ? 'Exit' : '',
      TIMEOFF_TILE: tile,
      area: undefined,
      APP_LOCATION: places.buyoutForm,
      leadsTo: places.summary,
      controlText: formLeft.back,
    }),
    leaveQuestionShown: (cause: Cause) => ({
      action: 'Dirty Prompt: Display',
      label: 'Dirty Prompt: Display',
      APP_LOCATION: places.buyoutForm,
      FULL_DIRTY_PROMPT_MESSAGE: leavePromptText,
      controlText: cause === 'back' ? formLeft.back : formLeft.other,
    }),
    leaveQuestionAnswered: (stays: boolean) => ({
      action: 'Dirty Prompt: Edit',
      label: stays ? 'Dirty Prompt: Continue Editing' : 'Dirty Prompt: Abandon Edits',
      APP_LOCATION: places.buyoutForm,
      FULL_DIRTY_PROMPT_MESSAGE: leavePromptText,
      controlText: stays ? 'Stay' : 'Leave',
    }),
    sendBuyout: ({ typeName, hours, note }: Buyout, result: Result) => [
      {
        action: 'Request Time Off Buyout: Submit',
        label: typeName,
        value: hours,
        APP_LOCATION: places.buyoutForm,
        timeSpan: hours,
        detail: note || 'No Note Added',
        ...resultDimensions(result),
      },
      ...(result.isSuccess
        ? []
        : errorEvents(result.messages, places.buyoutForm, places.buyoutForm)),
    ],
    askToCancelBuyout: ({ typeName, hours }: Buyout) => ({
      action: 'Cancel Buyout: Initiate',
      label: typeName,
      value: hours,
      APP_LOCATION: places.submitted,
      inside: 'Quontime',
      timeSpan: hours,
    }),
    keepBuyout: ({ typeName, hours, note }: Buyout, buttonText: string) => ({
      action: 'Cancel Buyout: Cancel',
      label: typeName,
      value: hours,
      APP_LOCATION: places.submitted,
      inside: 'Quontime',
      control: 'Button',
      noticeText: note,
      controlText: buttonText,
    }),
    cancelBuyout: ({ typeName, hours, note }: Buyout, buttonText: string, result: Result) => ({
      action: 'Cancel Buyout: Confirm',
      label: typeName,
      value: hours,
      APP_LOCATION: places.submitted,
      inside: 'Quontime',
      ...resultDimensions(result),
      noticeText: note,
      controlText: buttonText,
    }),
  },
);
