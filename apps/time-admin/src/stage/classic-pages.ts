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

const facts = (title: Key, place: string, mark: string, transaction: string): PageFacts => {
  return {
    title,
    place: `legacy_${place}_sub_stage`,
    mark: `${mark}iframe`,
    transaction: `ADMIN_TIMEADMIN_BLENDED_STAGE_${transaction}_IFRAME`,
  };
};

export const classicPages: Record<ClassicPage, PageFacts> = {
  HOME: facts('app.time.shared.title.timeAndAttendance', 'profiles', 'Classicstage', 'CLASSIC'),
  TIME_CARDS: facts('vandrel.app.time.admin.timecards', 'timecards', 'Timecardstab', 'TIMECARD'),
  SCHEDULES: facts('vandrel.app.time.admin.schedules', 'schedules', 'Schedulestab', 'SCHEDULE'),
  REPORTS: facts('vandrel.app.time.admin.reporting', 'reports', 'Reportingtab', 'REPORT'),
  PAYROLL: facts('vandrel.app.time.admin.payroll', 'payroll', 'Payrolltab', 'PAYROLL'),
  EMPLOYEE_PROFILE: facts(
    'vandrel.app.time.admin.actions.EMPLOYEE_PROFILE',
    'employee_profiles',
    'Employeetab',
    'EMPLOYEEPROFILE',
  ),
  CONFIGURATION: facts(
    'vandrel.app.time.admin.actions.CONFIGURATION',
    'configuration',
    'Configurationtab',
    'CONFIGURATION',
  ),
  AUDITTRAILS: facts(
    'vandrel.app.time.admin.actions.AUDITTRAILS',
    'audittrails',
    'Audittab',
    'AUDITTRAIL',
  ),
};
