import { addDays } from '@vandrel/core/day';
import { assessmentStatuses, noEndDay } from '../../src/data/review-codes';
import type {
  AssessmentStatus,
  Review,
  ReviewDefinition,
  ReviewerType,
  ReviewSchedule,
  ScheduleType,
} from '../../src/data/review-records';
import { timeOf } from './periods';
import type { ReviewBook } from './review-book';

interface Plan {
  title: string;
  type?: ScheduleType;
  /**
   * The first day, counted from today, and the length in days. For reviews relative to the hire
   * date, they describe the review period.
   */
  begins: number;
  lasts: number;
  /** The first day, counted from the hire date or its anniversary. */
  from?: number;
  to?: number;
  by?: readonly ReviewerType[];
  /** The positions whose employees are reviewed. If missing, all employees are. */
  jobs?: readonly string[];
  isWeighted?: boolean;
  /** The status of each assessment in turn. The list repeats. */
  statuses?: readonly AssessmentStatus[];
  more?: Partial<Review['schedules']>;
  isImported?: boolean;
}

const { notStarted, inProgress, completed, migrated } = assessmentStatuses;

/** Sample reviews of every schedule type and in every status. */
const plans: readonly Plan[] = [
  {
    title: 'From the former system',
    begins: -700,
    lasts: 30,
    statuses: [migrated],
    isImported: true,
  },
  {
    title: 'Last season',
    type: 'custom',
    begins: -200,
    lasts: 20,
    jobs: ['Counter'],
    statuses: [completed],
  },
  {
    title: 'Safety in the bakery',
    begins: -60,
    lasts: 14,
    jobs: ['Baker'],
    statuses: [completed, notStarted],
  },
  {
    title: 'Monthly check-in',
    type: 'monthly',
    begins: -40,
    lasts: 12,
    jobs: ['Driver'],
    by: ['manager'],
    more: { isForever: true },
  },
  {
    title: 'Looking back on the quarter',
    type: 'quarterly',
    begins: 45,
    lasts: 10,
    by: ['self'],
    more: { isForever: true },
  },
  {
    title: 'Yearly review',
    type: 'yearly',
    begins: 60,
    lasts: 30,
    by: ['self', 'manager'],
    more: { isForever: true },
  },
  {
    title: 'Your year with us',
    type: 'anniversaryYearly',
    begins: -100,
    lasts: 364,
    from: -14,
    to: 7,
    more: { isForever: true },
  },
  {
    title: 'Ten years',
    type: 'anniversaryInstance',
    begins: -30,
    lasts: 364,
    from: 0,
    to: 30,
    by: ['manager'],
    jobs: ['Shop manager'],
  },
  {
    title: 'First ninety days',
    type: 'newHire',
    begins: -365,
    lasts: Infinity,
    from: 80,
    to: 94,
    by: ['self', 'manager'],
  },
  {
    title: 'Working together',
    begins: -3,
    lasts: 7,
    by: ['peer'],
    jobs: ['Pastry chef', 'Head baker'],
  },
  {
    title: 'Craft and care',
    begins: -10,
    lasts: 15,
    by: ['self', 'manager'],
    jobs: ['Baker'],
    isWeighted: true,
    statuses: [completed, inProgress, notStarted],
  },
  { title: 'Plans for spring', begins: 20, lasts: 20, by: ['self', 'manager'] },
];
/** The reviews of large sample companies. They test long lists of assessments. */
const forMany: readonly Plan[] = [
  {
    title: 'Yearly review',
    begins: -10,
    lasts: 40,
    by: ['self', 'manager'],
    statuses: [completed, notStarted],
  },
];

function definitionOf(type: ReviewerType, isWeighted: boolean): ReviewDefinition {
  const question = (questionId: number) => ({
    questionId,
    topicId: Math.floor(questionId / 10),
    isScoringRequired: true,
    isWrittenResponseRequired: false,
  });
  const writtenQuestion = (questionId: number) => ({
    ...question(questionId),
    isScoringRequired: false,
    isWrittenResponseRequired: true,
  });
  const sections = [
    {
      sectionId: 1,
      name: 'Quality of work',
      questions: [question(10), question(11), question(20)],
    },
    { sectionId: 2, name: 'Teamwork', questions: [question(30), writtenQuestion(31)] },
  ];
  return {
    sections: isWeighted
      ? sections.map((section, index) => ({ ...section, weight: [60, 40][index] }))
      : sections,
    topics: [],
    scoringMethodId: 1,
    ...(type === 'manager' && { acknowledgmentPeriodValue: 7 }),
    ...(type === 'peer' && { revieweeToReviewers: [] }),
  };
}

function recordOf(book: ReviewBook, plan: Plan): Review {
  const {
    title,
    type = 'instance',
    begins,
    lasts,
    from: relativeStart,
    to: relativeEnd,
    by = ['manager'],
    jobs,
    isWeighted = false,
  } = plan;
  const start = addDays(book.today, begins);
  const startDate = timeOf(start);
  const isAroundOwnDay = relativeStart !== undefined && relativeEnd !== undefined;
  const schedule: ReviewSchedule = isAroundOwnDay
    ? {
        startDate,
        duration: type === 'newHire' ? '0.23:59:59' : 365 + relativeEnd,
        startModifier: Math.abs(relativeStart),
        endModifier: relativeEnd - relativeStart,
        dateOption: relativeStart < 0 ? 'before' : 'after',
        relativeStart,
        relativeEnd,
      }
    : { startDate, duration: `${lasts}.23:59:59` };
  const positions = book.places.positions.filter(({ name }) => jobs?.includes(name));
  return {
    caId: book.company.caid,
    title,
    description: '',
    isNew: false,
    status: 'upcoming',
    reviewPeriod: {
      startDate,
      endDate: timeOf(lasts === Infinity ? noEndDay : addDays(start, lasts)),
    },
    reviewees: {
      isAllEmployees: !jobs,
      WEIds: [],
      positionEntIds: positions.map(({ primaryId }) => primaryId.entityKey),
    },
    schedules: {
      scheduleType: type,
      ...(type === 'newHire' && { evaluationPeriod: `${relativeStart}` }),
      ...Object.fromEntries(by.map((one) => [one, { ...schedule }])),
      ...plan.more,
    },
    definitions: Object.fromEntries(by.map((one) => [one, definitionOf(one, isWeighted)])),
    reviewAdditionalReminders: [],
  };
}

export function addSampleReviews(book: ReviewBook): void {
  const { caid, headcount } = book.company;
  const plansOfLargeCompany = headcount > 100 ? forMany : [];
  for (const plan of caid === 'A10071' ? plans : plansOfLargeCompany) {
    const storedOn = addDays(book.today, Math.min(0, plan.begins));
    const { assessments } = book.add(recordOf(book, plan), {
      storedOn,
      isImported: plan.isImported ?? false,
    });
    const { statuses = [] } = plan;
    for (const [index, assessment] of assessments.entries())
      assessment.status = statuses[index % statuses.length] ?? assessment.status;
  }
}
