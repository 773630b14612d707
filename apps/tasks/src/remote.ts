import { BaseDTO, contract } from '@vandrel/framework/contracts';
import { dataOperationFactory } from '@vandrel/framework/data-operations';

/** Something that a company has to see to by a day. */
export interface Task {
  /** None until it has been saved. */
  id?: string;
  title: string;
  /** A calendar day, "2026-12-31". */
  due: string;
  assignee?: Person;
  note: string;
  done: boolean;
}

export interface Person {
  weid: string;
  name: string;
}

/** Of the person the service takes the id only. */
type TaskFields = Omit<Task, 'assignee'> & { assigneeWeid?: string };

const TaskRecord = contract<TaskFields>('com.vandrel.tasks.dto.Task', BaseDTO, ['id', 'title', 'due', 'assigneeWeid', 'note', 'done']);
const TaskRequest = contract<{ caid: string; task: unknown }>('com.vandrel.tasks.dto.TaskRequest', BaseDTO, ['caid', 'task']);

/** Writing goes to the remote object of the service, which answers a refusal with messages. */
const write = (operation: 'saveTask' | 'deleteTask') =>
  dataOperationFactory({
    callType: 'remote',
    baseUrl: '/tasks-rem/do/json/',
    destination: 'taskRemote',
    operation,
    generateOperationParams: ({ caid }, { id, title, due, assignee, note, done }: Task) =>
      new TaskRequest(caid, new TaskRecord(id, title, due, assignee?.weid, note, done)),
  });

export const taskOperations = () => ({
  read: dataOperationFactory<Task[]>({ callType: 'rest', method: 'GET', url: '/tasks-rem/company/:caid/tasks', retryCount: 1 }),
  readPeople: dataOperationFactory<Person[]>({ callType: 'rest', method: 'GET', url: '/tasks-rem/company/:caid/people', retryCount: 1 }),
  save: write('saveTask'),
  remove: write('deleteTask'),
});
