import type { StepView } from '@vandrel/framework/steps';

/** The views of hiring. Links and other applications use these IDs. */
export const views = {
  jobs: { load: () => import('./list/job-list').then(({ JobList }) => JobList) },
  job: { load: () => import('./job/job-view').then(({ JobView }) => JobView) },
  /** The wizard for a posting. Its address contains the posting's ID or "new". */
  posting: { load: () => import('./wizard/wizard').then(({ PostingWizard }) => PostingWizard) },
  /** Searches the applicants for all jobs. */
  search: { load: () => import('./candidates/search/views').then(({ SearchView }) => SearchView) },
  /** The user's feedback tasks. Users need no hiring right to open them. */
  tasks: { load: () => import('./candidates/tasks/task-list').then(({ TaskList }) => TaskList) },
} satisfies Record<string, StepView<string>>;

export type ViewId = keyof typeof views;
