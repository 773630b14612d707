import { dayIn } from '@vandrel/time/clock';
import { tell } from '@vandrel/time/notices';
import { taskTypes } from '@vandrel/time/tasks';
import type { PersonsTimeOffRequest } from '@vandrel/time/time-off';
import { isToTakeBack, isUndecided } from '@vandrel/time/time-off-status';
import { drawerOf } from '../../tasks/rows';
import type { TaskDrawerContext } from '../../tasks/task-context';
import { calendarAnalytics } from '../calendar-analytics';
import { nameOf, type TimeOffHost } from '../host';
import type { DayOff } from '../month-days';

type Request = PersonsTimeOffRequest | DayOff;

/** In which drawer a request is decided, and with what that is opened. Whatever becomes of it there, all open screens of time off hear it. */
export function taskOf(request: Request, { rights }: TimeOffHost): [id: string, context: TaskDrawerContext] {
  const { UserID: userId, TimeOffRequestID: timeOffRequestID, StatusType, IsBuyoutRequest } = request;
  const TaskType = IsBuyoutRequest ? taskTypes.BUYOUT : taskTypes.TIME_OFF;
  const TaskTypeObject = {
    affectedUserID: userId,
    affectedUserName: nameOf(request),
    affectedEmpIdentifier: request.EmpIdentifier,
    isCancellation: isToTakeBack(StatusType),
    timeOffRequestID,
  };
  return [
    drawerOf(TaskType),
    {
      taskData: { TaskType, TaskTypeObject, CustomerID: 0 },
      canDecide: rights.decide,
      isSettled: !isUndecided(StatusType),
      gridRefreshFunction: () => tell('TIME_OFF_CHANGED', { userId }),
    },
  ];
}

export const reportRequest = ({ PayTypeName = '', StartDateTime, StatusType }: Request, { today }: TimeOffHost): void =>
  calendarAnalytics.openRequest(PayTypeName, dayIn(StartDateTime), today, isUndecided(StatusType));
