import type { ListAnswer, Op, WallClock, WithOptional } from '../records/records';
import type {
  LaborLevelValidation,
  TimesheetAnswer,
  TimesheetDetail,
  TimesheetPayType,
  TimesheetPreferences,
} from '../timesheets/timesheets';

type None = Record<string, never>;

export interface TimesheetOperations {
  'EMPLOYEE.TIMESHEET.GET_TIMESHEET_PREFERENCES': Op<
    None,
    WithOptional<TimesheetPreferences, 'EntryFormatType' | 'ActionSection'>
  >;
  'EMPLOYEE.TIMESHEET.GET_TIMESHEET_PAY_TYPES': Op<None, ListAnswer<TimesheetPayType>>;
  'EMPLOYEE.TIMESHEET.SUBMIT_TIMESHEET_ENTRIES': Op<
    {
      StartDate: WallClock;
      EndDate: WallClock;
      SectionType: string;
      TimeSheetDetails: TimesheetDetail[];
    },
    TimesheetAnswer
  >;
  'EMPLOYEE.LABORLEVEL.VALIDATE_LABORLEVELS': Op<
    { LaborLevelValidation: LaborLevelValidation },
    { HasChanges: boolean; LaborLevelValidation?: LaborLevelValidation }
  >;
}
