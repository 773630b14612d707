import { dayIn } from '@vandrel/time/clock';
import { sendNotice } from '@vandrel/time/notices';
import { taskTypes } from '@vandrel/time/tasks';
import type { PersonsTimeOffRequest } from '@vandrel/time/time-off';
import { isCancellationRequested, isUndecided } from '@vandrel/time/time-off-status';
import { taskDrawerIdOf } from '../../tasks/rows';
import type { TaskDrawerContext } from '../../tasks/task-context';
import { calendarAnalytics } from '../calendar-analytics';
import { nameOf, type TimeOffEnvironment } from '../environment';
import type { DayOff } from '../month-days';

type Request = PersonsTimeOffRequest | DayOff;

/**
 * Returns the id and the context of the drawer in which a request is decided. After a decision
 * there, all open time off screens reload.
 */
export function taskDrawerArgumentsOf(
  request: Request,
  { rights }: TimeOffEnvironment,
): [id: string, context: TaskDrawerContext] {
  const {
    UserID: userId,
    TimeOffRequestID: timeOffRequestID,
    StatusType,
    IsBuyoutRequest,
  } = request;
  const TaskType = IsBuyoutRequest ? taskTypes.BUYOUT : taskTypes.TIME_OFF;
  const TaskTypeObject = {
    affectedUserID: userId,
    affectedUserName: nameOf(request),
    affectedEmpIdentifier: request.EmpIdentifier,
    isCancellation: isCancellationRequested(StatusType),
    timeOffRequestID,
  };
  return [
    taskDrawerIdOf(TaskType),
    {
      taskData: { TaskType, TaskTypeObject, CustomerID: 0 },
      canDecide: rights.canDecide,
      isSettled: !isUndecided(StatusType),
      gridRefreshFunction: () => sendNotice('TIME_OFF_CHANGED', { userId }),
    },
  ];
}

export const trackRequestOpening = (
  { PayTypeName = '', StartDateTime, StatusType }: Request,
  { today }: TimeOffEnvironment,
): void =>
  calendarAnalytics.openRequest(dayIn(StartDateTime), today, {
    payTypeName: PayTypeName,
    isPending: isUndecided(StatusType),
  });
