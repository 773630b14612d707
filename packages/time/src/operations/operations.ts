import type { AdminOperations } from './admin';
import type { AdminStageOperations } from './admin-stage';
import type { EmployeeOperations } from './employee';
import type { HubOperations } from './hub';
import type { StatusBoardOperations } from './status-board';
import type { TimeCardOperations } from './time-card';

export type { TimeClock, TimeTotals, TimeTotalsByDay } from './hub';
export type { LoggedPunch, PeopleAsked, PersonDetails, PersonOnBoard, PunchTerminal, SourcesAsked } from './status-board';
export type { TimeCardQuery } from './time-card';

/** Every operation of the time service: a file for each area, joined so that two of them cannot give one name two meanings. */
export interface TimeOperations
  extends EmployeeOperations,
    AdminOperations,
    AdminStageOperations,
    HubOperations,
    StatusBoardOperations,
    TimeCardOperations {}
