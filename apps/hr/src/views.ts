import type { StepView } from '@vandrel/framework/steps';
import type { Key as AssessmentKey } from './assessments/texts/en';
import type { Key as ImportKey } from './imports/texts/en';
import type { Key as ReviewKey } from './reviews/texts/en';
import type { Key } from './texts/en';

interface HrView {
  /** As the way back names it. A view that shows one record says itself what that is called: see `nameView`. */
  text: Key | ReviewKey | AssessmentKey | ImportKey | 'jobs.all' | 'jobs.candidates';
  load: NonNullable<StepView<string>['load']>;
  /** Employees have it, too: their services answer them. */
  isForEmployees?: boolean;
  /** Nothing leads back to it, as to a wizard that is done with. */
  isPassing?: boolean;
}

/** What the HR Center shows, one at a time. Links and other areas know each by its id. */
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
    load: () => import('./performance/performance-view').then(({ PerformanceView }) => PerformanceView),
  },
  prClosedReviewView: {
    text: 'reviews.closed',
    load: () => import('./performance/performance-view').then(({ ClosedReviewsView }) => ClosedReviewsView),
  },
  prIndividualReviewView: {
    text: 'reviews.all',
    load: () => import('./reviews/lists/review-view').then(({ ReviewView }) => ReviewView),
  },
  prCreateNewReviewView: {
    text: 'reviews.create',
    load: () => import('./reviews/wizard/wizard-view').then(({ ReviewWizardView }) => ReviewWizardView),
    isPassing: true,
  },
  prAssessmentQuestionsView: {
    text: 'assessments.fillIn',
    load: () => import('./assessments/questions/questions-view').then(({ AssessmentView }) => AssessmentView),
    isForEmployees: true,
    isPassing: true,
  },
  prEmployeeView: {
    text: 'assessments.employee',
    load: () => import('./assessments/assigned/employee-view').then(({ EmployeeView }) => EmployeeView),
    isForEmployees: true,
  },
  reviewImportView: {
    text: 'imports.title',
    load: () => import('./imports/import-view').then(({ ImportView }) => ImportView),
    isPassing: true,
  },
  pjPostedJobsView: {
    text: 'jobs.all',
    load: () => import('./stage/load-hosted-view').then(({ loadHostedView }) => loadHostedView('PostedJobsView')),
  },
  pjCandidateJobsView: {
    text: 'jobs.candidates',
    load: () => import('./stage/load-hosted-view').then(({ loadHostedView }) => loadHostedView('CandidatesView')),
  },
  hrDeidentifiedClientView: {
    text: 'vandrel.app.humanresources.title',
    load: () => import('./stage/de-identified-view').then(({ DeIdentifiedView }) => DeIdentifiedView),
    isForEmployees: true,
    isPassing: true,
  },
} satisfies Record<string, HrView>;

export type ViewId = keyof typeof rows;
export const views: Readonly<Record<ViewId, HrView>> = rows;
export const isView = (id: string): id is ViewId => Object.hasOwn(views, id);

/** What each application of the HR Center begins with. */
export const firstViews = { administrators: 'hrMainDashBoardView', employees: 'hrEventsCalendarView' } as const;
export type Audience = keyof typeof firstViews;

/** All there is to see of a company whose people are unknown here. */
export const deIdentifiedViewId: ViewId = 'hrDeidentifiedClientView';
