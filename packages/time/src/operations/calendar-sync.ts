import type { Op } from '../records/records';

/** A kind of data that is copied to an external calendar, and its reminder. */
export interface SyncedData {
  FeatureType: number;
  ReminderType: number;
}
/** An external calendar that the service copies a person's shifts and days off to. */
export interface EmployeeCalendarInfo {
  /** 0 if there is none. */
  EmployeeCalendarInfoID: number;
  StatusType?: number;
  CalendarType?: number;
  /** The e-mail address of the account, if the calendar needs a password. */
  Email?: string;
  CalendarDataTypeList?: readonly SyncedData[];
  /** The provider's page on which the person still has to sign in. */
  RedirectUrl?: string;
}

interface CalendarRegistration {
  CalendarType: number;
  EmailAddress: string;
  AppSpecificPassword: string;
  SubscriptionTypes: number[];
  /** Empty if there are no reminders. */
  SubscriptionTypeDetails: SyncedData[];
}

export interface CalendarSyncOperations {
  'EMPLOYEE.CALENDARINTEGRATION.GET_CALENDAR_INTEGRATION': Op<
    Record<string, never>,
    EmployeeCalendarInfo
  >;
  'EMPLOYEE.CALENDARINTEGRATION.REGISTER_CALENDAR': Op<
    { CalendarIntegrationRegistrationParameters: CalendarRegistration },
    { EmployeeCalendarInfoID: number; RedirectUrl?: string }
  >;
  /**
   * Sends the code that the provider has sent to the user. Returns the new `Status`, which is one
   * of `calendarStatuses`.
   */
  'EMPLOYEE.CALENDARINTEGRATION.VERIFY_CALENDAR': Op<
    { EmployeeCalendarInfoId: number; VerificationCode: string },
    { Status?: number }
  >;
  'EMPLOYEE.CALENDARINTEGRATION.UPDATE_CALENDAR_INTEGRATION_DATA_TYPES': Op<
    { CalendarIntegrationDataTypes: number[]; CalendarIntegrationDataTypeDetails: SyncedData[] },
    undefined
  >;
  'EMPLOYEE.CALENDARINTEGRATION.UNREGISTER_CALENDAR': Op<
    { EmployeeCalendarInfoId: number },
    undefined
  >;
}
