import { analytics, outcome } from '@vandrel/framework/analytics';
import { textBy } from '@vandrel/framework/locale';
import { Tracker } from '@vandrel/framework/tracking';
import { category, common, dashboard } from '../../analytics/areas';
import type { Review } from '../../data/review-records';
import { isWeighted, questionsIn } from '../model/scoring';
import type { Key } from '../texts/en';
import { kindWord, questionSummary, reviewersWord, type Told, weighting } from './words';

const textOf = textBy<Key>();

const performance = `${category}: Performance`;

/** Of one whole review. */
const factsOf = ({ title, status, schedules, definitions, reviewees }: Review) => {
  const all = Object.values(definitions);
  const questions = all.flatMap(questionsIn);
  return {
    35: questions.length,
    75: title,
    93: reviewees.isAllEmployees ? 'Everyone' : reviewees.WEIds.length,
    127: reviewersWord(reviewersIn({ definitions })),
    147: status,
    172: weighting(all.some(isWeighted)),
    187: schedules.scheduleType,
  };
};
const reviewersIn = ({ definitions }: Pick<Review, 'definitions'>) => Object.keys(definitions) as (keyof Review['definitions'])[];

export interface Removal extends Told {
  /** Where somebody has asked for it. */
  source: string;
  /** Only from its set-up. */
  review?: Review;
}

/** What is done with whole reviews. */
export const reviewReports = analytics(common, {
  tileLoaded: { action: 'Tile Load', label: 'Performance Reviews', 32: dashboard, 107: 'Performance Reviews Tile' },
  openAll: (count: number) => ({
    action: 'Tile Navigation',
    label: `${category}: View All Reviews`,
    32: dashboard,
    92: `${performance}: Reviews Tab`,
    93: `${count} Reviews`,
    107: 'Performance Reviews Tile',
  }),
  openReview: (told: Told, deadlines: { count: number; text: string; color: string }, reviewers: string, title: string) => ({
    action: 'Tile Navigation',
    label: `${category}: View Scheduled Review`,
    32: dashboard,
    68: undefined,
    75: title,
    92: `${category}: Individual Review Type`,
    105: `Alert Displayed: ${deadlines.count}`,
    106: deadlines.text,
    107: 'Performance Reviews Tile',
    127: reviewers,
    147: told.status,
    193: deadlines.color,
  }),
  create: (isFiltered: boolean, count: number, text: string) => ({
    action: 'Create New Review Type: Initiate',
    32: `${performance}: Reviews Tab`,
    92: `${performance}: Create New Review: Type`,
    122: `Search / Filter Present: ${isFiltered ? 'Yes' : 'No'}`,
    154: `${count} Scheduled Reviews`,
    170: text,
    200: 'Create Performance Review',
  }),
  copy: (review: Review, isOver: boolean) => ({
    action: 'Copy Review Type',
    label: review.status,
    ...factsOf(review),
    32: `${performance}: Reviews Tab${isOver ? ': Closed Reviews' : ''}`,
    92: `${performance}: Create New Review: Type`,
    163: `${kindWord(review.schedules.scheduleType)} Review: Copy: Copy`,
    170: 'Copy',
    200: 'Copy Performance Review',
  }),
  manage: (review: Review, from: string | undefined) => {
    const questions = Object.values(review.definitions).flatMap(questionsIn);
    const source = { hrMainDashBoardView: '', prPerformanceView: ': Performance: Reviews Tab' }[from ?? ''] ?? ': Performance: History';
    return {
      action: 'Edit Review Type: Initiate',
      label: 'Manage Review',
      ...factsOf(review),
      32: `${category}${source}: Individual Review`,
      34: 'Button',
      92: `${performance}: Edit Review: Review`,
      107: 'Header',
      154: questionSummary(questions),
      163: `${kindWord(review.schedules.scheduleType)} Review`,
      170: 'Manage Review',
      198: `Acknowledgment Required: ${Boolean(review.definitions.manager?.acknowledgmentPeriodValue)}`,
      200: 'Edit Performance Review',
    };
  },
  remove: ({ status, scheduleType, source, review }: Removal) => ({
    action: 'Delete Review Type: Confirm',
    label: status === 'upcoming' || status === 'active' ? 'Open Review' : 'Closed Review',
    32: source,
    70: 'Any responses from your employees will be deleted. This action cannot be undone.',
    147: status,
    // Outside its set-up, whatever comes back counts as an anniversary.
    163: `${review ? kindWord(scheduleType) : ({ instance: 'Custom', newHire: 'New Hire' }[scheduleType as string] ?? 'Anniversary')} Review`,
    170: 'Delete',
    187: scheduleType,
    200: 'Delete Performance Review',
    ...(review && { 127: reviewersWord(reviewersIn(review)), 172: weighting(Object.values(review.definitions).some(isWeighted)) }),
  }),
});

const viewAll = 'View Company Reviews Click';
const create = 'Create New Review Click';
const activate = 'Activate New Review Click';
const people = 'View Company Review Click --> Employee List Loaded';
const toCard = 'HR Dashboard Initialized --> Performance Reviews Card Loaded';
const measured = (since: string, mark: string) => ({ since, mark, measure: `${since} --> ${mark}`, variable: `${since} --> ${mark}` });

export interface Activated {
  questionCount: number;
  employeeCount: number;
  employeesSelected: number;
}

/** How long reviews take to come, and to be set up. */
export const reviewTimings = analytics(
  { category, label: 'Performance', 31: 'HR Center' },
  {
    endCard: (count: number) => ({
      mark: 'Performance Reviews Card Loaded',
      since: 'HR Dashboard Initialized',
      measure: toCard,
      variable: toCard,
      5: 'HRC: M: 12',
      32: dashboard,
      93: `${count} Reviews`,
    }),
    beginList: { mark: viewAll },
    endList: (count: number, text: string) => ({
      ...measured(viewAll, 'Company Reviews List Loaded'),
      5: 'HRC: M: 4',
      32: dashboard,
      34: 'Hyperlink',
      92: `${performance}: Reviews`,
      93: `${count} Reviews`,
      99: `${count} Reviews`,
      107: 'Performance Reviews Card',
      170: text,
    }),
    beginNew: { mark: create },
    endNew: (title: string, { questionCount, employeeCount, employeesSelected }: Activated) => ({
      ...measured(create, activate),
      label: 'User Workflow',
      5: 'HRC: M: 6',
      32: `${performance}: Reviews`,
      34: 'Button',
      35: `${questionCount} Questions`,
      91: `"${title}"`,
      92: `${performance}: Reviews`,
      98: `${employeeCount} Employees`,
      127: `${employeesSelected} Employees Selected`,
      160: `${questionCount} Questions`,
      170: 'Create New Review',
    }),
    endActivation: (isDone: boolean, days: number, { questionCount, employeeCount, employeesSelected }: Activated) => ({
      ...measured(activate, 'Review Activated'),
      5: 'HRC: M: 5',
      32: `${performance}: Reviews: Create New Review: Review`,
      33: outcome(isDone),
      34: 'Button',
      35: `${questionCount} Questions`,
      68: `${days} Days Until Activation`,
      98: `${employeeCount} Employees`,
      127: `${employeesSelected} Employees Selected`,
      160: `${questionCount} Questions`,
      170: 'Finish & Activate',
    }),
    beginPeople: { start: people },
    endPeople: (isFromList: boolean, shown: number, all: number, status: string, title: string) => ({
      stop: people,
      variable: people,
      5: 'HRC: M: 8',
      32: isFromList ? `${performance}: Reviews Tab` : 'Human Resources Dashboard',
      92: isFromList ? `${performance}: Reviews Tab: Company Review` : `${category}: Company Review`,
      93: `${shown} Company Reviews`,
      99: `${all} Company Reviews`,
      107: isFromList ? 'Scheduled Reviews List' : 'Performance Reviews Tile',
      147: status,
      170: title,
    }),
  },
);

/** All of them have come. The time counts from the press on the dashboard, and once. */
export function reportAllListed(count: number): void {
  reviewTimings.endList(count, textOf('reviews.card.all'));
  Tracker.marks.clearMarks(`^${viewAll}$`);
}
