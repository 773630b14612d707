import { type Observable, Subject } from 'rxjs';
import { workingCompany } from '../global-state/global-state';
import { inject } from '../injector/injector';
import { tracked } from '../tracking/tracking';

export { CommandBus, type CommandMessage } from './command-bus';

/** Tells the screens about people, old and new, that a person's data has changed. */
export class PartyNotificationFactory {
  static readonly registeredName = 'PartyNotificationFactory';

  emitPartyItem(source: string, weid: string, item: unknown): void {
    const notice = { source, id: source, weid, caid: workingCompany()?.caid, data: item };
    const { bus } = inject('VandrelQuon');
    // Errors in the listeners must not affect the sender.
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
/** Some callers use this spelling. @alias */
export const WorkerTasksNotificationFactory = WorkertasksNotificationFactory;

export interface TasksItem {
  topic: string;
  data: any;
}

/** Events between the screens of the time applications. Listeners filter them by `topic`. */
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
