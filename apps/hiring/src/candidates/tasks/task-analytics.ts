import {
  category,
  countText,
  definitionId,
  hiringAnalytics,
  pageNames,
} from '../../analytics/hiring-analytics';

const tasks = 'Tasks';
const context = (count: number) => ({
  action: 'Go To Hiring',
  area: `${tasks}, ${category}`,
  where: pageNames.task,
  leadsTo: `${pageNames.task}: Task Drawer`,
  shown: countText(count, tasks),
  controlText: 'Review and Provide Feedback',
});

/**
 * The user goes from the Tasks application to hiring. Each of the two applications records this.
 */
export const taskAnalytics = hiringAnalytics({
  openInHiring: (count: number) => ({
    ...context(count),
    category: tasks,
    label: 'Open in Hiring',
    '05': definitionId('0082', '20220411', 'TSK'),
    control: 'Launch Card',
  }),
  openedFromTasks: (count: number) => ({
    ...context(count),
    label: 'Opened From Tasks',
    '05': definitionId('0083', '20220411', 'TSK'),
  }),
});
