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

/** The steps that are measured. `transaction` is the time service's name for the step. */
const steps = {
  month: {
    name: 'Load [TimeApp AdminCalendar]',
    transaction: ADMIN_TIMEOFF_LOAD_CALENDAR_DATA,
    tags: ['timeoffcalendar', 'load'],
  },
  day: {
    name: 'Load Mobile [TimeApp AdminCalendar]',
    transaction: ADMIN_TIMEOFF_LOAD_CALENDAR_MOBILE_DATA,
    tags: ['timeoffcalendar', 'load'],
  },
  marks: {
    name: 'Load MobileIndicators [TimeApp AdminCalendar]',
    transaction: ADMIN_TIMEOFF_LOAD_CALENDAR_MOBILE_INDICATORS_DATA,
    tags: ['timeoffcalendar', 'load'],
  },
  person: {
    name: 'Load [TimeApp AdminTimeOffManagementDrawer]',
    transaction: ADMIN_TIMEOFF_LOAD_TIMEOFFADMIN_DRAWER,
    tags: ['load time off management admin drawer'],
  },
  requests: {
    name: 'Load [TimeApp AdminRequestsTab]',
    transaction: ADMIN_TIMEOFF_LOAD_REQUEST_TAB,
    tags: ['timeoffrequeststab', 'load'],
  },
  openSchedule: {
    name: 'Load [TimeApp AdminScheduleTimeOffDrawer]',
    transaction: ADMIN_TIMEOFF_LOAD_SCHEDULE_TIMEOFF_DRAWER,
    tags: ['load schedule time off drawer'],
  },
  schedule: {
    name: 'Submit [TimeApp AdminTimeOffSubmitRequest]',
    transaction: ADMIN_TIMEOFF_SUBMIT_TIMEOFF_REQUEST,
    tags: ['save schedule time off request'],
  },
  openAssign: {
    name: 'Load [TimeApp AdminAssignTimeOffPolicyDrawer]',
    transaction: ADMIN_TIMEOFF_LOAD_ASSIGN_TIMEOFFPOLICY_DRAWER,
    tags: ['load assign time off policy drawer'],
  },
  assign: {
    name: 'Save [TimeApp AdminAssignTimeOffPolicyDrawer]',
    transaction: ADMIN_TIMEOFF_SAVE_ASSIGN_TIMEOFFPOLICY_DRAWER,
    tags: ['save assign time off policy drawer'],
  },
  override: {
    name: 'SaveOverlap [TimeApp AdminAssignTimeOffPolicyDrawer]',
    transaction: ADMIN_TIMEOFF_SAVE_ASSIGN_TIMEOFFPOLICY_DRAWER,
    tags: ['save overlap assign time off policy drawer'],
  },
  policy: {
    name: 'Save [TimeApp AdminPolicyDetailsDrawer]',
    transaction: ADMIN_TIMEOFF_SAVE_TIMEOFFPOLICY_DETAILS_DRAWER,
    tags: ['save time off policy details'],
  },
  import: {
    name: 'Submit [TimeApp ImportAccrualData]',
    transaction: SUBMIT_IMPORT_ACCRUAL_TOM_BATCH_ACTION,
    tags: ['timeoff', 'batchactions'],
  },
} as const;

export function measureTimeOffStep<T>(
  stepName: keyof typeof steps,
  work: (step: MeasuredStep) => Promise<T>,
): Promise<T> {
  const { name, transaction, tags } = steps[stepName];
  return measureStep(name, transaction, ['admin', ...tags], work);
}
