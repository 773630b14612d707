import { analytics, outcome } from '@vandrel/framework/analytics';
import { translator } from '@vandrel/framework/locale';
import { Tracker } from '@vandrel/framework/tracking';
import { category, dashboard, hrDimensions } from '../../analytics/areas';
import type { Review } from '../../data/review-records';
import { isWeighted, questionsIn } from '../model/scoring';
import type { Key } from '../texts/en';
import { kindWord, questionSummary, type ReviewFacts, reviewersWord, weighting } from './words';

const textOf = translator<Key>();

const performance = `${category}: Performance`;

const factsOf = ({ title, status, schedules, definitions, reviewees }: Review) => {
  const all = Object.values(definitions);
  const questions = all.flatMap(questionsIn);
  return {
    chosen: questions.length,
    subject: title,
    shown: reviewees.isAllEmployees ? 'Everyone' : reviewees.WEIds.length,
    detail: reviewersWord(reviewersIn({ definitions })),
    status,
    option: weighting(all.some(isWeighted)),
    frequency: schedules.scheduleType,
  };
};
const reviewersIn = ({ definitions }: Pick<Review, 'definitions'>) =>
  Object.keys(definitions) as (keyof Review['definitions'])[];

export interface ReviewRemovalFacts extends ReviewFacts {
  /** The place from which the user deletes the review. */
  source: string;
  /** Only set if the user deletes the review in the wizard. */
  review?: Review;
}

/** Outside the wizard, all other schedule types are reported as "Anniversary". */
function kindWordOfList(scheduleType: ReviewFacts['scheduleType']): string {
  if (scheduleType === 'instance') return 'Custom';
  return scheduleType === 'newHire' ? 'New Hire' : 'Anniversary';
}

/** The places from which the user came to a review. All others count as the history. */
const sourcePaths: Partial<Record<string, string>> = {
  hrMainDashBoardView: '',
  prPerformanceView: ': Performance: Reviews Tab',
};

export const reviewAnalytics = analytics(hrDimensions, {
  tileLoaded: {
    action: 'Tile Load',
    label: 'Performance Reviews',
    where: dashboard,
    inside: 'Performance Reviews Tile',
  },
  openAll: (count: number) => ({
    action: 'Tile Navigation',
    label: `${category}: View All Reviews`,
    where: dashboard,
    leadsTo: `${performance}: Reviews Tab`,
    shown: `${count} Reviews`,
    inside: 'Performance Reviews Tile',
  }),
  openReview: (
    review: ReviewFacts,
    deadlines: { count: number; text: string; color: string },
    reviewers: string,
    title: string,
  ) => ({
    action: 'Tile Navigation',
    label: `${category}: View Scheduled Review`,
    where: dashboard,
    timeSpan: undefined,
    subject: title,
    leadsTo: `${category}: Individual Review Type`,
    105: `Alert Displayed: ${deadlines.count}`,
    noticeText: deadlines.text,
    inside: 'Performance Reviews Tile',
    detail: reviewers,
    status: review.status,
    193: deadlines.color,
  }),
  create: (isFiltered: boolean, count: number, text: string) => ({
    action: 'Create New Review Type: Initiate',
    where: `${performance}: Reviews Tab`,
    leadsTo: `${performance}: Create New Review: Type`,
    searchPresence: `Search / Filter Present: ${isFiltered ? 'Yes' : 'No'}`,
    summary: `${count} Scheduled Reviews`,
    controlText: text,
    workflow: 'Create Performance Review',
  }),
  copy: (review: Review, isOver: boolean) => ({
    action: 'Copy Review Type',
    label: review.status,
    ...factsOf(review),
    where: `${performance}: Reviews Tab${isOver ? ': Closed Reviews' : ''}`,
    leadsTo: `${performance}: Create New Review: Type`,
    template: `${kindWord(review.schedules.scheduleType)} Review: Copy: Copy`,
    controlText: 'Copy',
    workflow: 'Copy Performance Review',
  }),
  manage: (review: Review, from: string | undefined) => {
    const questions = Object.values(review.definitions).flatMap(questionsIn);
    const source = sourcePaths[from ?? ''] ?? ': Performance: History';
    return {
      action: 'Edit Review Type: Initiate',
      label: 'Manage Review',
      ...factsOf(review),
      where: `${category}${source}: Individual Review`,
      control: 'Button',
      leadsTo: `${performance}: Edit Review: Review`,
      inside: 'Header',
      summary: questionSummary(questions),
      template: `${kindWord(review.schedules.scheduleType)} Review`,
      controlText: 'Manage Review',
      198: `Acknowledgment Required: ${Boolean(review.definitions.manager?.acknowledgmentPeriodValue)}`,
      workflow: 'Edit Performance Review',
    };
  },
  remove: ({ status, scheduleType, source, review }: ReviewRemovalFacts) => ({
    action: 'Delete Review Type: Confirm',
    label: status === 'upcoming' || status === 'active' ? 'Open Review' : 'Closed Review',
    where: source,
    message: 'Any responses from your employees will be deleted. This action cannot be undone.',
    status,
    template: `${review ? kindWord(scheduleType) : kindWordOfList(scheduleType)} Review`,
    controlText: 'Delete',
    frequency: scheduleType,
    workflow: 'Delete Performance Review',
    ...(review && {
      detail: reviewersWord(reviewersIn(review)),
      option: weighting(Object.values(review.definitions).some(isWeighted)),
    }),
  }),
});

const viewAll = 'View Company Reviews Click';
const create = 'Create New Review Click';
const activate = 'Activate New Review Click';
const people = 'View Company Review Click --> Employee List Loaded';
const toCard = 'HR Dashboard Initialized --> Performance Reviews Card Loaded';
const measured = (since: string, mark: string) => ({
  since,
  mark,
  measure: `${since} --> ${mark}`,
  variable: `${since} --> ${mark}`,
});

export interface ActivationCounts {
  questionCount: number;
  employeeCount: number;
  employeesSelected: number;
}

export const reviewTimings = analytics(
  { category, label: 'Performance', area: 'HR Center' },
  {
    endCard: (count: number) => ({
      mark: 'Performance Reviews Card Loaded',
      since: 'HR Dashboard Initialized',
      measure: toCard,
      variable: toCard,
      eventId: 'HRC: M: 12',
      where: dashboard,
      shown: `${count} Reviews`,
    }),
    beginList: { mark: viewAll },
    endList: (count: number, text: string) => ({
      ...measured(viewAll, 'Company Reviews List Loaded'),
      eventId: 'HRC: M: 4',
      where: dashboard,
      control: 'Hyperlink',
      leadsTo: `${performance}: Reviews`,
      shown: `${count} Reviews`,
      total: `${count} Reviews`,
      inside: 'Performance Reviews Card',
      controlText: text,
    }),
    beginNew: { mark: create },
    endNew: (
      title: string,
      { questionCount, employeeCount, employeesSelected }: ActivationCounts,
    ) => ({
      ...measured(create, activate),
      label: 'User Workflow',
      eventId: 'HRC: M: 6',
      where: `${performance}: Reviews`,
      control: 'Button',
      chosen: `${questionCount} Questions`,
      91: `"${title}"`,
      leadsTo: `${performance}: Reviews`,
      98: `${employeeCount} Employees`,
      detail: `${employeesSelected} Employees Selected`,
      160: `${questionCount} Questions`,
      controlText: 'Create New Review',
    }),
    endActivation: (
      isDone: boolean,
      days: number,
      { questionCount, employeeCount, employeesSelected }: ActivationCounts,
    ) => ({
      ...measured(activate, 'Review Activated'),
      eventId: 'HRC: M: 5',
      where: `${performance}: Reviews: Create New Review: Review`,
      outcome: outcome(isDone),
      control: 'Button',
      chosen: `${questionCount} Questions`,
      timeSpan: `${days} Days Until Activation`,
      98: `${employeeCount} Employees`,
      detail: `${employeesSelected} Employees Selected`,
      160: `${questionCount} Questions`,
      controlText: 'Finish & Activate',
    }),
    beginPeople: { start: people },
    endPeople: (
      isFromList: boolean,
      { count, status, title }: { count: number; status: string; title: string },
    ) => ({
      stop: people,
      variable: people,
      eventId: 'HRC: M: 8',
      where: isFromList ? `${performance}: Reviews Tab` : 'Human Resources Dashboard',
      leadsTo: isFromList
        ? `${performance}: Reviews Tab: Company Review`
        : `${category}: Company Review`,
      shown: `${count} Company Reviews`,
      total: `${count} Company Reviews`,
      inside: isFromList ? 'Scheduled Reviews List' : 'Performance Reviews Tile',
      status,
      controlText: title,
    }),
  },
);

/**
 * Records how long the list of reviews took to load. The time starts when the user presses the
 * button on the dashboard, and is recorded only once.
 */
export function trackReviewsListed(count: number): void {
  reviewTimings.endList(count, textOf('reviews.card.all'));
  Tracker.marks.clearMarks(`^${viewAll}$`);
}
