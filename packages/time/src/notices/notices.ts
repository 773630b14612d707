import { inject } from '@vandrel/framework/injector';
import { TasksNotificationFactory } from '@vandrel/framework/notices';
import type { UserId } from '../records/records';

/** What the open screens of time tell one another, by topic. */
interface TimeNotices {
  /** The person has punched: hours, and who is in, have changed. */
  EMPLOYEE_HAS_PUNCHED: undefined;
  /** The person wants to fill in their time card by hand, and stands elsewhere on the page. */
  TIMESHEET_WANTED: undefined;
  /** A trip was submitted, and is paid beside the hours. */
  EMPLOYEE_HAS_TRAVELED: undefined;
  /** The person's shifts or days off have changed, or what has been asked for. */
  MY_PLANS_CHANGED: undefined;
  /** Of somebody: what they have off or would like to have, their balances, or how these come about. */
  TIME_OFF_CHANGED: { userId: UserId };
  /** Somebody has said for another when they can work. */
  ADMIN_SCHEDULE_AVAILABILITY_UPDATED: { WorkerUserId: UserId };
  /** Something that administrators see on their overview has changed. */
  REFRESH_ADMIN_HUB: undefined;
  /** Somebody wants times, lengths of time or units to be written otherwise. */
  TIME_DISPLAY_CHANGED: undefined;
  /** The punch log has been loaded: the board may know something new, too. */
  REFRESH_ADMIN_HUB_EMPLOYEE_STATUS_BOARD_TOTALS: undefined;
}

export const sendNotice = <Topic extends keyof TimeNotices>(topic: Topic, payload: TimeNotices[Topic]): void =>
  inject(TasksNotificationFactory).emitTasksItem(topic, payload);

export function onNotice<Topic extends keyof TimeNotices>(topic: Topic, heard: (payload: TimeNotices[Topic]) => void) {
  const listening = inject(TasksNotificationFactory)
    .tasksItemObservable()
    .subscribe((item) => {
      if (item.topic === topic) heard(item.data);
    });
  return () => listening.unsubscribe();
}
