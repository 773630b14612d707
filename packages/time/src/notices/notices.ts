import { inject } from '@vandrel/framework/injector';
import { TasksNotificationFactory } from '@vandrel/framework/notices';
import { type Remover, remover } from '@vandrel/framework/remover';

/** What the open screens of time tell one another, by topic. */
export interface TimeNotices {
  /** The person has punched: hours, and who is in, have changed. */
  EMPLOYEE_HAS_PUNCHED: undefined;
}

export const tell = <Topic extends keyof TimeNotices>(topic: Topic, payload: TimeNotices[Topic]): void =>
  inject(TasksNotificationFactory).emitTasksItem(topic, payload);

export function onNotice<Topic extends keyof TimeNotices>(topic: Topic, heard: (payload: TimeNotices[Topic]) => void): Remover {
  const listening = inject(TasksNotificationFactory)
    .tasksItemObservable()
    .subscribe((item) => {
      if (item.topic === topic) heard(item.data);
    });
  return remover(() => listening.unsubscribe());
}
