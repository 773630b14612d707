import { inject } from '@vandrel/framework/injector';
import { TasksNotificationFactory } from '@vandrel/framework/notices';
import type { UserId } from '../records/records';

/** Events that the open screens of time send to one another. */
interface TimeNotices {
  /** The user has clocked in or out: their hours and status have changed. */
  EMPLOYEE_HAS_PUNCHED: undefined;
  /** The user has clicked a link to the timesheet elsewhere on the page. */
  TIMESHEET_WANTED: undefined;
  /** The user has submitted a trip, which adds a pay adjustment. */
  EMPLOYEE_HAS_TRAVELED: undefined;
  /** The user's shifts, days off or requests have changed. */
  MY_PLANS_CHANGED: undefined;
  /** A person's time off, requests, balances or accruals have changed. */
  TIME_OFF_CHANGED: { userId: UserId };
  ADMIN_SCHEDULE_AVAILABILITY_UPDATED: { WorkerUserId: UserId };
  /** Data on the overview of time administration has changed. */
  REFRESH_ADMIN_HUB: undefined;
  /** The user has changed how times, durations or units are shown. */
  TIME_DISPLAY_CHANGED: undefined;
  /** The punch log was loaded again, so the status board should be, too. */
  REFRESH_ADMIN_HUB_EMPLOYEE_STATUS_BOARD_TOTALS: undefined;
}

export const sendNotice = <Topic extends keyof TimeNotices>(
  topic: Topic,
  payload: TimeNotices[Topic],
): void => inject(TasksNotificationFactory).emitTasksItem(topic, payload);

export function onNotice<Topic extends keyof TimeNotices>(
  topic: Topic,
  handle: (payload: TimeNotices[Topic]) => void,
) {
  const subscription = inject(TasksNotificationFactory)
    .tasksItemObservable()
    .subscribe((item) => {
      if (item.topic === topic) handle(item.data);
    });
  return () => subscription.unsubscribe();
}
