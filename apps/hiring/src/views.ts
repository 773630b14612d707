import type { StepView } from '@vandrel/framework/steps';

/** What hiring shows, one at a time. Links and other areas know each by its id. */
export const views = {
  jobs: { load: () => import('./list/job-list').then(({ JobList }) => JobList) },
  job: { load: () => import('./job/job-view').then(({ JobView }) => JobView) },
  /** The wizard, about a posting's id or "new". */
  posting: { load: () => import('./wizard/wizard').then(({ PostingWizard }) => PostingWizard) },
  /** Whoever has applied for any of the jobs. */
  search: { load: () => import('./candidates/search/views').then(({ SearchView }) => SearchView) },
  /** Candidates whom colleagues want the user to rate, who needs no right to hiring for that. */
  tasks: { load: () => import('./candidates/tasks/task-list').then(({ TaskList }) => TaskList) },
} satisfies Record<string, StepView<string>>;

export type ViewId = keyof typeof views;
