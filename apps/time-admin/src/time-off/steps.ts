import { measuredTransactions } from '@vandrel/time/codes';
import { type MeasuredStep, measureStep } from '@vandrel/time/step';

const {
  ADMIN_TIMEOFF_LOAD_CALENDAR_DATA,
  ADMIN_TIMEOFF_LOAD_CALENDAR_MOBILE_DATA,
  ADMIN_TIMEOFF_LOAD_CALENDAR_MOBILE_INDICATORS_DATA,
  ADMIN_TIMEOFF_LOAD_TIMEOFFADMIN_DRAWER,
  ADMIN_TIMEOFF_LOAD_REQUEST_TAB,
  ADMIN_TIMEOFF_LOAD_SCHEDULE_TIMEOFF_DRAWER,
  ADMIN_TIMEOFF_SUBMIT_TIMEOFF_REQUEST,
  ADMIN_TIMEOFF_LOAD_ASSIGN_TIMEOFFPOLICY_DRAWER,
  ADMIN_TIMEOFF_SAVE_ASSIGN_TIMEOFFPOLICY_DRAWER,
  ADMIN_TIMEOFF_SAVE_TIMEOFFPOLICY_DETAILS_DRAWER,
  SUBMIT_IMPORT_ACCRUAL_TOM_BATCH_ACTION,
} = measuredTransactions;

/** The steps that are measured. Each has its name, the name of its requests, and its tags. */
const steps = {
  month: [
    'Load [TimeApp AdminCalendar]',
    ADMIN_TIMEOFF_LOAD_CALENDAR_DATA,
    'timeoffcalendar',
    'load',
  ],
  day: [
    'Load Mobile [TimeApp AdminCalendar]',
    ADMIN_TIMEOFF_LOAD_CALENDAR_MOBILE_DATA,
    'timeoffcalendar',
    'load',
  ],
  marks: [
    'Load MobileIndicators [TimeApp AdminCalendar]',
    ADMIN_TIMEOFF_LOAD_CALENDAR_MOBILE_INDICATORS_DATA,
    'timeoffcalendar',
    'load',
  ],
  person: [
    'Load [TimeApp AdminTimeOffManagementDrawer]',
    ADMIN_TIMEOFF_LOAD_TIMEOFFADMIN_DRAWER,
    'load time off management admin drawer',
  ],
  requests: [
    'Load [TimeApp AdminRequestsTab]',
    ADMIN_TIMEOFF_LOAD_REQUEST_TAB,
    'timeoffrequeststab',
    'load',
  ],
  openSchedule: [
    'Load [TimeApp AdminScheduleTimeOffDrawer]',
    ADMIN_TIMEOFF_LOAD_SCHEDULE_TIMEOFF_DRAWER,
    'load schedule time off drawer',
  ],
  schedule: [
    'Submit [TimeApp AdminTimeOffSubmitRequest]',
    ADMIN_TIMEOFF_SUBMIT_TIMEOFF_REQUEST,
    'save schedule time off request',
  ],
  openAssign: [
    'Load [TimeApp AdminAssignTimeOffPolicyDrawer]',
    ADMIN_TIMEOFF_LOAD_ASSIGN_TIMEOFFPOLICY_DRAWER,
    'load assign time off policy drawer',
  ],
  assign: [
    'Save [TimeApp AdminAssignTimeOffPolicyDrawer]',
    ADMIN_TIMEOFF_SAVE_ASSIGN_TIMEOFFPOLICY_DRAWER,
    'save assign time off policy drawer',
  ],
  override: [
    'SaveOverlap [TimeApp AdminAssignTimeOffPolicyDrawer]',
    ADMIN_TIMEOFF_SAVE_ASSIGN_TIMEOFFPOLICY_DRAWER,
    'save overlap assign time off policy drawer',
  ],
  policy: [
    'Save [TimeApp AdminPolicyDetailsDrawer]',
    ADMIN_TIMEOFF_SAVE_TIMEOFFPOLICY_DETAILS_DRAWER,
    'save time off policy details',
  ],
  import: [
    'Submit [TimeApp ImportAccrualData]',
    SUBMIT_IMPORT_ACCRUAL_TOM_BATCH_ACTION,
    'timeoff',
    'batchactions',
  ],
} as const;

export function measureTimeOffStep<T>(
  what: keyof typeof steps,
  work: (step: MeasuredStep) => Promise<T>,
): Promise<T> {
  const [name, transaction, ...tags] = steps[what];
  return measureStep(name, transaction, ['admin', ...tags], work);
}
