import type { StepView } from '@vandrel/framework/steps';
import type { Key as AssessmentKey } from './assessments/texts/en';
import type { Key as ImportKey } from './imports/texts/en';
import type { Key as ReviewKey } from './reviews/texts/en';
import type { Key } from './texts/en';

interface HrView {
  /**
   * The text of links back to the view. Views that show one record set their own with `nameView`.
   */
  text: Key | ReviewKey | AssessmentKey | ImportKey | 'jobs.all' | 'jobs.candidates';
  load: NonNullable<StepView<string>['load']>;
  /** True if employees can open the view, because its services respond to them, too. */
  isForEmployees?: boolean;
  /** True if no link leads back to the view, such as to a finished wizard. */
  isPassing?: boolean;
}

/** The views of the HR Center. Links and other applications use these IDs. */
const rows = {
  hrMainDashBoardView: {
    text: 'vandrel.app.humanresources.title',
    load: () => import('./dashboard/dashboard').then(({ HrDashboard }) => HrDashboard),
  },
  hrEventsCalendarView: {
    text: 'hr.calendar.title',
    load: () => import('./calendar/calendar').then(({ EventsCalendar }) => EventsCalendar),
    isForEmployees: true,
  },
  prPerformanceView: {
    text: 'reviews.all',
    load: () =>
      import('./performance/performance-view').then(({ PerformanceView }) => PerformanceView),
  },
  prClosedReviewView: {
    text: 'reviews.closed',
    load: () =>
      import('./performance/performance-view').then(({ ClosedReviewsView }) => ClosedReviewsView),
  },
  prIndividualReviewView: {
    text: 'reviews.all',
    load: () => import('./reviews/lists/review-view').then(({ ReviewView }) => ReviewView),
  },
  prCreateNewReviewView: {
    text: 'reviews.create',
    load: () =>
      import('./reviews/wizard/wizard-view').then(({ ReviewWizardView }) => ReviewWizardView),
    isPassing: true,
  },
  prAssessmentQuestionsView: {
    text: 'assessments.fillIn',
    load: () =>
      import('./assessments/questions/questions-view').then(({ AssessmentView }) => AssessmentView),
    isForEmployees: true,
    isPassing: true,
  },
  prEmployeeView: {
    text: 'assessments.employee',
    load: () =>
      import('./assessments/assigned/employee-view').then(({ EmployeeView }) => EmployeeView),
    isForEmployees: true,
  },
  reviewImportView: {
    text: 'imports.title',
    load: () => import('./imports/import-view').then(({ ImportView }) => ImportView),
    isPassing: true,
  },
  pjPostedJobsView: {
    text: 'jobs.all',
    load: () =>
      import('./stage/load-hosted-view').then(({ loadHostedView }) =>
        loadHostedView('PostedJobsView'),
      ),
  },
  pjCandidateJobsView: {
    text: 'jobs.candidates',
    load: () =>
      import('./stage/load-hosted-view').then(({ loadHostedView }) =>
        loadHostedView('CandidatesView'),
      ),
  },
  hrDeidentifiedClientView: {
    text: 'vandrel.app.humanresources.title',
    load: () =>
      import('./stage/de-identified-view').then(({ DeIdentifiedView }) => DeIdentifiedView),
    isForEmployees: true,
    isPassing: true,
  },
} satisfies Record<string, HrView>;

export type ViewId = keyof typeof rows;
export const views: Readonly<Record<ViewId, HrView>> = rows;
export const isView = (id: string): id is ViewId => Object.hasOwn(views, id);

export const firstViews = {
  administrators: 'hrMainDashBoardView',
  employees: 'hrEventsCalendarView',
} as const;
export type Audience = keyof typeof firstViews;

/** The only view of a company that hides its employees' data from the HR services. */
export const deIdentifiedViewId: ViewId = 'hrDeidentifiedClientView';
