import type { ClassicPage } from '@vandrel/time/classic';
import type { Key } from './texts/en';

interface PageFacts {
  title: Key;
  /** The id of the element that contains the frame. */
  place: string;
  /** Part of the name under which loading is measured. In lower case, it is also a tag. */
  mark: string;
  /** The time service's name for this step. */
  transaction: string;
}

export const classicPages: Record<ClassicPage, PageFacts> = {
  HOME: {
    title: 'app.time.shared.title.timeAndAttendance',
    place: 'legacy_profiles_sub_stage',
    mark: 'Classicstageiframe',
    transaction: 'ADMIN_TIMEADMIN_BLENDED_STAGE_CLASSIC_IFRAME',
  },
  TIME_CARDS: {
    title: 'vandrel.app.time.admin.timecards',
    place: 'legacy_timecards_sub_stage',
    mark: 'Timecardstabiframe',
    transaction: 'ADMIN_TIMEADMIN_BLENDED_STAGE_TIMECARD_IFRAME',
  },
  SCHEDULES: {
    title: 'vandrel.app.time.admin.schedules',
    place: 'legacy_schedules_sub_stage',
    mark: 'Schedulestabiframe',
    transaction: 'ADMIN_TIMEADMIN_BLENDED_STAGE_SCHEDULE_IFRAME',
  },
  REPORTS: {
    title: 'vandrel.app.time.admin.reporting',
    place: 'legacy_reports_sub_stage',
    mark: 'Reportingtabiframe',
    transaction: 'ADMIN_TIMEADMIN_BLENDED_STAGE_REPORT_IFRAME',
  },
  PAYROLL: {
    title: 'vandrel.app.time.admin.payroll',
    place: 'legacy_payroll_sub_stage',
    mark: 'Payrolltabiframe',
    transaction: 'ADMIN_TIMEADMIN_BLENDED_STAGE_PAYROLL_IFRAME',
  },
  EMPLOYEE_PROFILE: {
    title: 'vandrel.app.time.admin.actions.EMPLOYEE_PROFILE',
    place: 'legacy_employee_profiles_sub_stage',
    mark: 'Employeetabiframe',
    transaction: 'ADMIN_TIMEADMIN_BLENDED_STAGE_EMPLOYEEPROFILE_IFRAME',
  },
  CONFIGURATION: {
    title: 'vandrel.app.time.admin.actions.CONFIGURATION',
    place: 'legacy_configuration_sub_stage',
    mark: 'Configurationtabiframe',
    transaction: 'ADMIN_TIMEADMIN_BLENDED_STAGE_CONFIGURATION_IFRAME',
  },
  AUDITTRAILS: {
    title: 'vandrel.app.time.admin.actions.AUDITTRAILS',
    place: 'legacy_audittrails_sub_stage',
    mark: 'Audittabiframe',
    transaction: 'ADMIN_TIMEADMIN_BLENDED_STAGE_AUDITTRAIL_IFRAME',
  },
};
