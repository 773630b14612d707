import { at, category, counted, hiringEvents, tag } from '../../analytics/rule';

const tasks = 'Tasks';
const context = (count: number) => ({
  action: 'Go To Hiring',
  area: `${tasks}, ${category}`,
  where: at.task,
  leadsTo: `${at.task}: Task Drawer`,
  shown: counted(count, tasks),
  controlText: 'Review and Provide Feedback',
});

/** The way from the list of all tasks into hiring, which each of the two reports. */
export const taskEvents = hiringEvents({
  openInHiring: (count: number) => ({
    ...context(count),
    category: tasks,
    label: 'Open in Hiring',
    '05': tag('0082', '20220411', 'TSK'),
    control: 'Launch Card',
  }),
  openedFromTasks: (count: number) => ({ ...context(count), label: 'Opened From Tasks', '05': tag('0083', '20220411', 'TSK') }),
});
