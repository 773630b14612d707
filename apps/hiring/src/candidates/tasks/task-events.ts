import { at, category, counted, hiringEvents, tag } from '../../analytics/rule';

const tasks = 'Tasks';
const context = (count: number) => ({
  action: 'Go To Hiring',
  31: `${tasks}, ${category}`,
  32: at.task,
  92: `${at.task}: Task Drawer`,
  93: counted(count, tasks),
  170: 'Review and Provide Feedback',
});

/** The way from the list of all tasks into hiring, which each of the two reports. */
export const taskEvents = hiringEvents({
  openInHiring: (count: number) => ({
    ...context(count),
    category: tasks,
    label: 'Open in Hiring',
    '05': tag('0082', '20220411', 'TSK'),
    34: 'Launch Card',
  }),
  openedFromTasks: (count: number) => ({ ...context(count), label: 'Opened From Tasks', '05': tag('0083', '20220411', 'TSK') }),
});
