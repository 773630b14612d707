import { refuse as refuseRequest, type SandboxRequest } from '@vandrel/sandbox/area';
import { classicPageMarkup } from '@vandrel/sandbox/services/legacy';
import { omit } from 'es-toolkit';
import { calendarStatuses, calendarTypes, serviceStatusCodes } from '../../src/codes/codes';
import type {
  CalendarSyncOperations,
  EmployeeCalendarInfo,
  SyncedData,
} from '../../src/operations/calendar-sync';
import {
  ownPersonOf,
  type RequestContext,
  refuse,
  refuseBecause,
  type TimeHandlers,
} from '../handlers';
import { storedPerBook } from '../stored-per-book';

interface Registration extends EmployeeCalendarInfo {
  weid: string;
  /**
   * True if the password has a format like "abcd-efgh-ijkl-mnop". The password itself isn't stored.
   */
  hasPassword: boolean;
}
const { NONE, WAITING, WORKING, FAILED } = calendarStatuses;
const registrationsOf = storedPerBook((): Registration[] => []);
const verificationCode = '123456';
const wrongCode = {
  en: 'This code isn’t right. Check the latest message.',
  es: 'Este código no es correcto. Revise el último mensaje.',
};
const noCalendar = {
  EmployeeCalendarInfoID: 0,
  StatusType: NONE,
  CalendarType: 0,
  Email: '',
  CalendarDataTypeList: [],
};

const registrationOf = (context: RequestContext) =>
  registrationsOf(context.book).findLast(({ weid }) => weid === ownPersonOf(context).weid);
const syncedDataOf = (types: readonly number[], details: readonly SyncedData[]): SyncedData[] =>
  types.map(
    (FeatureType) =>
      details.find((one) => one.FeatureType === FeatureType) ?? { FeatureType, ReminderType: 0 },
  );

export const calendarSyncHandlers: TimeHandlers<CalendarSyncOperations> = {
  'EMPLOYEE.CALENDARINTEGRATION.GET_CALENDAR_INTEGRATION': (_, context) => {
    const registration = registrationOf(context);
    if (!registration) return noCalendar;
    const record = omit(registration, ['weid', 'hasPassword']);
    return record.StatusType === WAITING ? record : omit(record, ['RedirectUrl']);
  },
  'EMPLOYEE.CALENDARINTEGRATION.REGISTER_CALENDAR': (
    { CalendarIntegrationRegistrationParameters: params },
    context,
  ) => {
    const {
      CalendarType,
      EmailAddress: Email,
      AppSpecificPassword,
      SubscriptionTypes,
      SubscriptionTypeDetails,
    } = params;
    const isApple = CalendarType === calendarTypes.APPLE;
    if (isApple && !/@(icloud|me|mac)\.com$/i.test(Email)) refuse(serviceStatusCodes.INVALID_EMAIL);
    const registrations = registrationsOf(context.book);
    const EmployeeCalendarInfoID = registrations.length + 1;
    const RedirectUrl = isApple
      ? ''
      : `/time-rem/calendar/${context.book.company.caid}/sign-in?id=${EmployeeCalendarInfoID}`;
    registrations.push({
      EmployeeCalendarInfoID,
      StatusType: WAITING,
      CalendarType,
      Email,
      CalendarDataTypeList: syncedDataOf(SubscriptionTypes, SubscriptionTypeDetails),
      RedirectUrl,
      weid: ownPersonOf(context).weid,
      hasPassword: /^([a-z]{4}-){3}[a-z]{4}$/i.test(AppSpecificPassword),
    });
    return { EmployeeCalendarInfoID, RedirectUrl };
  },
  'EMPLOYEE.CALENDARINTEGRATION.VERIFY_CALENDAR': ({ VerificationCode }, context) => {
    const registration = registrationOf(context) ?? refuse(serviceStatusCodes.INVALID_REQUEST);
    if (VerificationCode !== verificationCode) refuseBecause(context, wrongCode);
    registration.StatusType = registration.hasPassword ? WORKING : FAILED;
    return { Status: registration.StatusType };
  },
  'EMPLOYEE.CALENDARINTEGRATION.UPDATE_CALENDAR_INTEGRATION_DATA_TYPES': (params, context) => {
    const registration = registrationOf(context) ?? refuse(serviceStatusCodes.INVALID_REQUEST);
    registration.CalendarDataTypeList = syncedDataOf(
      params.CalendarIntegrationDataTypes,
      params.CalendarIntegrationDataTypeDetails,
    );
    return undefined;
  },
  'EMPLOYEE.CALENDARINTEGRATION.UNREGISTER_CALENDAR': (_, context) => {
    const registration = registrationOf(context);
    if (registration) Object.assign(registration, noCalendar);
    return undefined;
  },
};

/** Replaces the page on which a calendar provider asks the user to sign in. */
export async function signInToCalendar({
  book,
  parameters,
  request,
}: SandboxRequest<'time'>): Promise<Response> {
  const registration = registrationsOf(book).find(
    (one) => one.EmployeeCalendarInfoID === Number(parameters['id']),
  );
  if (!registration) return refuseRequest(404);
  const isAllowed = request.method === 'POST';
  if (isAllowed) registration.StatusType = WORKING;
  const body = isAllowed
    ? '<p>You can close this window.'
    : '<form method="post"><button>Allow access to my calendar</button></form>';
  return new Response(classicPageMarkup('Your calendar', body), {
    headers: { 'content-type': 'text/html; charset=utf-8' },
  });
}
