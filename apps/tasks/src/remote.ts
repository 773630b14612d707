import { dataOperationFactory } from '@vandrel/framework/data-operations';

/** Something that a company has to see to by a day. */
export interface Task {
  id: string;
  title: string;
  /** A calendar day, "2026-12-31". */
  due: string;
  done: boolean;
}

export const readTasks = () => dataOperationFactory<Task[]>({ callType: 'rest', method: 'GET', url: '/tasks-rem/company/:caid/tasks' });
