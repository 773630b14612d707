import type { Day, DayRange } from '@vandrel/core/day';
import type { Company, Person, World } from '@vandrel/sandbox/world';
import { compact, remove } from 'es-toolkit';
import { assessmentStatuses, reviewStatuses } from '../../src/data/review-codes';
import type {
  AssessmentStatus,
  Review,
  ReviewerType,
  ReviewStatus,
  ScoringMethod,
} from '../../src/data/review-records';
import type { AssessmentContent } from '../assessments-content';
import {
  dayIn,
  hireOrAnniversaryDayOf,
  isRelativeToHireDate,
  nthRepetitionOf,
  participation,
  recurs,
  reviewerTypesOf,
  wholeRange,
  withFirstDay,
} from './periods';
import { addSampleReviews } from './sample-reviews';

/** An assessment that a review will create on its first day. */
interface PlannedAssessment {
  type: ReviewerType;
  reviewee: Person;
  /** Missing if the reviewee has no supervisor. */
  reviewer?: Reviewer;
  range: DayRange;
}
/**
 * The person who writes an assessment. A user who isn't an employee has a `userId` instead of a
 * `weid`.
 */
export type Reviewer = Pick<Person, 'firstName' | 'lastName'> & { weid?: string; userId?: string };
export interface Assessment extends PlannedAssessment {
  assessmentId: number;
  status: AssessmentStatus;
  content?: AssessmentContent;
}
/** A recurring review: the review that it repeats, and how often it has repeated. */
interface Series {
  first: Review;
  times: number;
}
export interface KeptReview {
  reviewId: number;
  record: Review;
  storedOn: Day;
  isImported: boolean;
  series?: Series;
  assessments: Assessment[];
}

const { notStarted, upcoming, completed, migrated } = assessmentStatuses;
const doneStatuses: readonly AssessmentStatus[] = [completed, migrated];
export const isDone = ({ status }: Pick<Assessment, 'status'>) => doneStatuses.includes(status);
export const isBegun = ({ status }: Assessment) => status !== notStarted && status !== upcoming;

/**
 * Identifies an assessment within its review. Only peers can write more than one about the same
 * reviewee.
 */
export const keyOf = ({ type, reviewee, reviewer }: PlannedAssessment) =>
  [type, reviewee.weid, type === 'peer' && reviewer?.weid].join();

/**
 * The performance reviews of a company. Each read first brings them up to date, so recurring
 * reviews and new assessments appear on their day.
 */
export class ReviewBook {
  /** Scoring methods that were made for a single review, by their `reviewScoringMethodId`. */
  readonly ownMethods = new Map<number, ScoringMethod>();
  private readonly keptReviews: KeptReview[] = [];
  /** The day on which the reviews were last brought up to date. */
  private updatedOn?: Day;
  private lastId = 500;

  constructor(
    readonly company: Company,
    private readonly world: World,
  ) {
    addSampleReviews(this);
  }

  get people() {
    return this.world.book('people', this.company);
  }
  get places() {
    return this.world.book('company', this.company).places;
  }
  get today(): Day {
    return this.people.today;
  }

  /** The latest first. */
  get reviews(): KeptReview[] {
    if (this.updatedOn !== this.today) {
      for (const series of new Set(compact(this.keptReviews.map((one) => one.series))))
        this.repeat(series);
      for (const review of this.keptReviews) this.createDueAssessments(review);
      this.updatedOn = this.today;
    }
    return this.keptReviews.toReversed();
  }
  find(reviewId: string | number | undefined): KeptReview | undefined {
    return this.reviews.find((one) => `${one.reviewId}` === `${reviewId}`);
  }

  add(record: Review, more: Partial<KeptReview> = {}): KeptReview {
    const review: KeptReview = {
      reviewId: this.nextId(),
      record,
      storedOn: this.today,
      isImported: false,
      assessments: [],
      ...more,
    };
    this.keptReviews.push(review);
    this.change(review, record);
    return review;
  }
  /** Changes a review. Assessments that were started stay as they are. */
  change(review: KeptReview, record: Review): void {
    review.record = record;
    if (!recurs(record)) review.series = undefined;
    else if (!review.series) review.series = { first: record, times: 0 };
    else if (this.keptReviews.findLast(({ series }) => series === review.series) === review)
      Object.assign(review.series, { first: record, times: 0 });
    for (const type of reviewerTypesOf(record)) this.keepMethod(record, type);
    remove(review.assessments, (one) => !isBegun(one));
    const ranges = new Map(this.plannedAssessmentsOf(review).map((due) => [keyOf(due), due.range]));
    for (const one of review.assessments) one.range = ranges.get(keyOf(one)) ?? one.range;
    this.createDueAssessments(review);
    this.updatedOn = undefined;
  }
  remove(review: KeptReview, { withSeries }: { withSeries: boolean }): void {
    remove(
      this.keptReviews,
      (one) =>
        one === review || (withSeries && one.series !== undefined && one.series === review.series),
    );
  }

  statusOf({ isImported, record, assessments }: KeptReview): ReviewStatus {
    if (isImported) return reviewStatuses.imported;
    const { from, to } = wholeRange(record);
    if (this.today < from) return reviewStatuses.upcoming;
    if (this.today <= to || assessments.some(({ range }) => this.today <= range.to))
      return reviewStatuses.active;
    return assessments.every(isDone) ? reviewStatuses.complete : reviewStatuses.incomplete;
  }

  /** Returns all assessments of a review, also those that start later. */
  plannedAssessmentsOf({ record, storedOn }: KeptReview): PlannedAssessment[] {
    return this.revieweesOf(record).flatMap((reviewee) =>
      reviewerTypesOf(record).flatMap((type) => {
        const planned = participation(record, type, this.people.factsOf(reviewee).hireDate);
        if (!planned) return [];
        // If the employee's day was before the review was created, the range starts on the day of
        // creation and keeps its length.
        const range =
          isRelativeToHireDate(record) && planned.from < storedOn
            ? withFirstDay(storedOn, planned)
            : planned;
        return this.reviewersFor(record, type, reviewee).map((reviewer) => ({
          type,
          reviewee,
          reviewer,
          range,
        }));
      }),
    );
  }
  revieweesOf(review: Review): Person[] {
    const { isAllEmployees, WEIds, positionEntIds } = review.reviewees;
    const positionOf = (person: Person) => this.places.positionOf(person).primaryId.entityKey;
    const isChosen = (person: Person) =>
      isAllEmployees || WEIds.includes(person.weid) || positionEntIds.includes(positionOf(person));
    const hasTurn = (person: Person) =>
      !isRelativeToHireDate(review) ||
      hireOrAnniversaryDayOf(review, this.people.factsOf(person).hireDate) !== undefined;
    return this.company.people.filter(
      (person) => person.pay.type !== 'contractor' && isChosen(person) && hasTurn(person),
    );
  }
  private reviewersFor(
    { definitions }: Review,
    type: ReviewerType,
    reviewee: Person,
  ): (Person | undefined)[] {
    if (type === 'self') return [reviewee];
    if (type === 'manager') return [this.people.supervisorOf(reviewee)];
    const chosen = definitions.peer?.revieweeToReviewers?.find(
      ({ revieweeWEId }) => revieweeWEId === reviewee.weid,
    );
    return compact(
      (chosen?.reviewers.WEIdsStatuses ?? []).map(({ ReviewerWEId }) =>
        this.people.find(ReviewerWEId),
      ),
    );
  }

  createDueAssessments(review: KeptReview): void {
    const known = new Set(review.assessments.map(keyOf));
    for (const due of this.plannedAssessmentsOf(review)) {
      if (due.range.from > this.today || known.has(keyOf(due))) continue;
      review.assessments.push({ ...due, assessmentId: this.nextId(), status: notStarted });
    }
  }

  /** Adds the next review of the series once its first day has come. */
  private repeat(series: Series): void {
    const nextReview = nthRepetitionOf(series.first, series.times + 1);
    const { isForever, recurrenceEndDate } = nextReview.schedules;
    const { from } = wholeRange(nextReview);
    if (from > this.today || (!isForever && from > (dayIn(recurrenceEndDate) ?? ''))) return;
    series.times += 1;
    const review: KeptReview = {
      reviewId: this.nextId(),
      record: nextReview,
      storedOn: from,
      isImported: false,
      series,
      assessments: [],
    };
    this.keptReviews.push(review);
    this.repeat(series);
  }

  private keepMethod({ definitions }: Review, type: ReviewerType): void {
    const { customScoringMethodDefinition: newMethod, ...definition } = definitions[type]!;
    definitions[type] = definition;
    if (!newMethod) return;
    const reviewScoringMethodId = this.nextId();
    this.ownMethods.set(reviewScoringMethodId, { ...newMethod, id: 0, reviewScoringMethodId });
    Object.assign(definition, { scoringMethodId: 0, reviewScoringMethodId });
  }

  nextId(): number {
    this.lastId += 1;
    return this.lastId;
  }
}
