import { type Observable, Subject } from 'rxjs';
import { workingCompany } from '../global-state/global-state';
import { inject } from '../injector/injector';
import { tracked } from '../tracking/tracking';

export { CommandBus, type CommandMessage } from './command-bus';

/** Tells the people screens of both generations that something about a person has changed. */
export class PartyNotificationFactory {
  static readonly registeredName = 'PartyNotificationFactory';

  /** `source` names who reports it. */
  emitPartyItem(source: string, weid: string, item: unknown): void {
    const notice = { source, id: source, weid, caid: workingCompany()?.caid, data: item };
    const { bus } = inject('VandrelQuon');
    // What a listener makes of it is not the sender's concern.
    void tracked(() => bus.fire('legacy-partyItem-event-bus-messages', notice));
  }
}

export interface WorkertasksItem {
  taskId: string;
  item?: Record<string, any>;
}

export class WorkertasksNotificationFactory {
  static readonly registeredName = 'WorkertasksNotificationFactory';
  private readonly items = new Subject<WorkertasksItem>();

  emitWorkertasksItem(taskId: string, item?: Record<string, any>): void {
    this.items.next({ taskId, item });
  }
  workertasksItemObservable(): Observable<WorkertasksItem> {
    return this.items.asObservable();
  }
}
/** Some callers know it by this spelling. @alias */
export const WorkerTasksNotificationFactory = WorkertasksNotificationFactory;

export interface TasksItem {
  topic: string;
  data: any;
}

/** Between the screens of the time applications, which narrow it by topic. */
export class TasksNotificationFactory {
  static readonly registeredName = 'TasksNotificationFactory';
  private readonly items = new Subject<TasksItem>();

  emitTasksItem(topic: string, payload?: unknown): void {
    this.items.next({ topic, data: payload });
  }
  tasksItemObservable(): Observable<TasksItem> {
    return this.items.asObservable();
  }
}
