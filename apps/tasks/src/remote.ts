import { type Day, today } from '@vandrel/core/day';
import { done, inLanguage, rows, stored, textIds } from '@vandrel/framework/answers';
import { BaseDTO, contract } from '@vandrel/framework/contracts';
import { get, remote, restService } from '@vandrel/framework/rest-service';

/** Something that a company has to see to by a day. */
export interface Task {
  /** None until it has been saved. */
  id?: string;
  title: string;
  due: Day;
  assignee?: Person;
  note: string;
  done: boolean;
  /** Of a new one: should the answer get lost, it is found by this. */
  requestId?: string;
}

export const isOverdue = ({ done, due }: Pick<Task, 'done' | 'due'>) => !done && due < today();

export interface Person {
  weid: string;
  name: string;
}

/** Of the person the service takes the id only. */
type TaskFields = Omit<Task, 'assignee'> & { assigneeWeid?: string };

const fields = ['id', 'title', 'due', 'assigneeWeid', 'note', 'done', 'requestId'] as const;
const TaskRecord = contract<TaskFields>('com.vandrel.tasks.dto.Task', BaseDTO, fields);
const TaskRequest = contract<{ caid: string; task: unknown }>('com.vandrel.tasks.dto.TaskRequest', BaseDTO, ['caid', 'task']);

const write = ({ caid }: { caid: string }, { id, title, due, assignee, note, done, requestId }: Task) =>
  new TaskRequest(caid, new TaskRecord(id, title, due, assignee?.weid, note, done, requestId));

/** Whoever shows tasks follows this. */
export const TASKS = 'vandrel.app.tasks.changed';

export const taskService = restService(
  'tovlik.tasks.remote.url',
  {
    all: rows(get<Task>()('/tasks-rem/company/:caid/tasks', { retryCount: 1 })),
    people: rows(get<Person>()('/tasks-rem/company/:caid/people', { retryCount: 1 })),
    save: stored(remote<Task, Task>()('/tasks-rem/do/json/taskRemote/saveTask', write, { tells: TASKS })),
    remove: done(remote<unknown, Task>()('/tasks-rem/do/json/taskRemote/deleteTask', write, { tells: TASKS })),
  },
  { ...inLanguage, ...textIds },
);
