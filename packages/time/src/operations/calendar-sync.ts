import type { Op } from '../records/records';

/** A kind of data that is copied, and when its calendar reminds of it. */
export interface SyncedData {
  /** One of `syncedDataTypes`. */
  FeatureType: number;
  /** One of `reminderTypes`. */
  ReminderType: number;
}
/** An outside calendar into which the service copies somebody's shifts and days off. */
export interface EmployeeCalendarInfo {
  /** 0 for none. */
  EmployeeCalendarInfoID: number;
  /** One of `calendarStatuses`. */
  StatusType?: number;
  /** One of `calendarTypes`. */
  CalendarType?: number;
  /** Of the account, where the calendar is reached by a password. */
  Email?: string;
  CalendarDataTypeList?: readonly SyncedData[];
  /** The provider's page on which the person has to sign in, while that is still to be done. */
  RedirectUrl?: string;
}

interface CalendarRegistration {
  CalendarType: number;
  EmailAddress: string;
  AppSpecificPassword: string;
  SubscriptionTypes: number[];
  /** Empty where there are no reminders. */
  SubscriptionTypeDetails: SyncedData[];
}

export interface CalendarSyncOperations {
  'EMPLOYEE.CALENDARINTEGRATION.GET_CALENDAR_INTEGRATION': Op<Record<string, never>, EmployeeCalendarInfo>;
  'EMPLOYEE.CALENDARINTEGRATION.REGISTER_CALENDAR': Op<
    { CalendarIntegrationRegistrationParameters: CalendarRegistration },
    { EmployeeCalendarInfoID: number; RedirectUrl?: string }
  >;
  /** With the code that the provider has sent. `Status` is the registration's from then on: one of `calendarStatuses`. */
  'EMPLOYEE.CALENDARINTEGRATION.VERIFY_CALENDAR': Op<{ EmployeeCalendarInfoId: number; VerificationCode: string }, { Status?: number }>;
  'EMPLOYEE.CALENDARINTEGRATION.UPDATE_CALENDAR_INTEGRATION_DATA_TYPES': Op<
    { CalendarIntegrationDataTypes: number[]; CalendarIntegrationDataTypeDetails: SyncedData[] },
    undefined
  >;
  'EMPLOYEE.CALENDARINTEGRATION.UNREGISTER_CALENDAR': Op<{ EmployeeCalendarInfoId: number }, undefined>;
}
