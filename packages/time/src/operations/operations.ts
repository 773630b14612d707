import type { AdminTimeCardOperations } from '../admin-time-card/admin-time-card';
import type { LetterOperations } from '../letters/letters';
import type { ManyPeopleOperations } from '../many-people/records';
import type { PersonAdjustmentOperations } from '../pay-adjustments/person-adjustments';
import type { PlacesOperations } from '../places/places';
import type { PointsOperations } from '../points/points';
import type { CapacityOperations, DraftOperations } from '../schedule/advanced';
import type { ScheduleOperations, ScheduleTemplateOperations } from '../schedule/schedule';
import type { TaskOperations } from '../tasks/tasks';
import type { AdminTimeOffOperations } from '../time-off/time-off';
import type { AdminOperations } from './admin';
import type { AdminStageOperations } from './admin-stage';
import type { AvailabilityOperations } from './availability';
import type { CalendarSyncOperations } from './calendar-sync';
import type { EmployeeOperations } from './employee';
import type { HubOperations } from './hub';
import type { MileageOperations } from './mileage';
import type { OwnScheduleOperations } from './own-schedule';
import type { ScheduleDetailOperations } from './schedule-detail';
import type { StatusBoardOperations } from './status-board';
import type { TimeCardOperations } from './time-card';
import type { TimeCardFilterOperations } from './time-card-filters';
import type { TimeCardLayoutOperations } from './time-card-layouts';
import type { TimeCardSummaryOperations } from './time-card-summary';
import type { TimeOffOperations } from './time-off';
import type { TimesheetOperations } from './timesheet';

export type { EmployeeCalendarInfo, SyncedData } from './calendar-sync';
export type { TimeClockTerminal, TimeTotals } from './hub';
export type { ColleaguesShift, EmployeeCalendar, PlannedShift } from './own-schedule';
export type { ScheduleDetail } from './schedule-detail';
export type {
  LoggedPunch,
  PeopleFilter,
  PersonDetails,
  PunchSourceFilter,
  PunchTerminal,
  StatusBoardPerson,
} from './status-board';
export type { TimeCardQuery } from './time-card';
export type * from './time-card-approvals';
export { type TimeCardEmployee, timeOffTypesIn } from './time-card-filters';
export type { CustomLayout, PayCategory } from './time-card-layouts';
export type * from './time-card-summary';
export type { AddedTimeOffRequest } from './time-off';

/**
 * All operations of the time service, with their parameters and responses. Each is called with
 * `POST /time-rem/<operation>`, and a token in the header `proprietarytoken`. Each area has its own
 * file. They are joined here, so that TypeScript reports names that are used twice. See
 * `codes/codes.ts` for the meaning of codes, and `account/answers.ts` for the formats of responses.
 */
export interface TimeOperations
  extends EmployeeOperations,
    AdminOperations,
    AdminStageOperations,
    AdminTimeCardOperations,
    AdminTimeOffOperations,
    AvailabilityOperations,
    CalendarSyncOperations,
    CapacityOperations,
    DraftOperations,
    HubOperations,
    LetterOperations,
    ManyPeopleOperations,
    MileageOperations,
    OwnScheduleOperations,
    PersonAdjustmentOperations,
    PlacesOperations,
    PointsOperations,
    ScheduleDetailOperations,
    ScheduleOperations,
    ScheduleTemplateOperations,
    StatusBoardOperations,
    TimeCardOperations,
    TimeCardFilterOperations,
    TimeCardLayoutOperations,
    TimeCardSummaryOperations,
    TimeOffOperations,
    TaskOperations,
    TimesheetOperations {}
