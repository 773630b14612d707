import type { OneOf } from '@vandrel/core/one-of';
import type {
  assessmentStatuses,
  reviewerTypes,
  reviewStates,
  reviewStatuses,
  scheduleTypes,
} from './review-codes';

/**
 * A time in the time zone of the user who entered it. It has one of three formats: "1/15/2026,
 * 12:00:00 AM", "1/15/2026" or "2026-01-15T00:00:00". `noEndDay` stands for "no end".
 */
export type LocalTime = string;

export type ReviewerType = (typeof reviewerTypes)[number];
type PerReviewer<T> = { [Type in ReviewerType]?: T };
export type ScheduleType = OneOf<typeof scheduleTypes>;
export type ReviewStatus = OneOf<typeof reviewStatuses>;
export type AssessmentStatus = OneOf<typeof assessmentStatuses>;

/**
 * The days on which reviewers of one type take part. In reviews relative to the hire date, they are
 * counted from each employee's own date.
 */
export interface ReviewSchedule {
  /** In reviews relative to the hire date, this is the start of the `reviewPeriod`. */
  startDate?: LocalTime;
  /**
   * The last day counts, so "14.23:59:59" is 15 days. For anniversaries, it is a number of days:
   * 365 plus `relativeEnd`.
   */
  duration?: string | number;
  startModifier?: number;
  endModifier?: number;
  dateOption?: 'before' | 'after';
  relativeStart?: number;
  relativeEnd?: number;
}

export interface ScoringValue {
  id: number;
  value: number;
  title: string;
  ordinality?: number;
}
export interface ScoringMethod {
  /**
   * Above 0 for default methods. 0 for a method that only this review has. Below 0 for a method
   * that isn't saved yet.
   */
  id: number;
  /** The ID of the review's own copy, which stays as it was when the method was chosen. */
  reviewScoringMethodId?: number;
  title: string;
  scoringValues: ScoringValue[];
}

export interface Question {
  /** Above 0 for questions from the library. */
  questionId?: number;
  topicId?: number;
  /** Only set for the company's own questions. */
  text?: string;
  isScoringRequired: boolean;
  isWrittenResponseRequired: boolean;
}
export interface Section {
  /** Below 0 or missing for a new section. */
  sectionId?: number;
  name: string;
  description?: string;
  /** In percent. Either all sections have a weight and the total is 100, or none has one. */
  weight?: number;
  questions: Question[];
}
/** A topic of the company's own questions. */
interface ReviewTopic {
  topicId: number;
  title: string;
}
export interface ReviewDefinition {
  sections: Section[];
  topics?: ReviewTopic[];
  /** Requests send this field and the next three. Responses have `scoringMethod` instead. */
  scoringMethodId?: number;
  reviewScoringMethodId?: number;
  scoringMethodTitle?: string;
  customScoringMethodDefinition?: ScoringMethod;
  scoringMethod?: ScoringMethod;
  /**
   * Only for manager reviews. The number of days in which the reviewee must acknowledge the
   * assessment. If missing, they don't have to.
   */
  acknowledgmentPeriodValue?: number;
  /**
   * Only for manager reviews. The first day on which the reviewee can read the assessment. If
   * missing, they can read it once it is complete.
   */
  effectiveVisibilityDate?: LocalTime | null;
  /** Only for peer reviews. */
  revieweeToReviewers?: RevieweeToReviewers[];
}
export interface RevieweeToReviewers {
  revieweeWEId: string;
  /** The day on which the first of these peers were asked. Some services don't send it. */
  assessmentCreatedDate?: LocalTime;
  reviewers: { WEIdsStatuses: { ReviewerWEId: string; AssessmentStatusId: number }[] };
}

export interface Review {
  caId: string;
  /** A copy has the ID of the original review. */
  reviewId?: number;
  title: string;
  description: string;
  /** True until the review is saved for the first time. */
  isNew: boolean;
  isCopy?: boolean;
  status?: ReviewStatus;
  /** If missing, they were created. */
  areAssessmentsCreated?: boolean;
  /** True once a reviewer has started an assessment. */
  isReviewStarted?: boolean;
  /**
   * For new-hire reviews, the days between which the employees were hired. For anniversary reviews,
   * the year of the anniversaries.
   */
  reviewPeriod: { startDate?: LocalTime; endDate?: LocalTime; period?: string };
  reviewees: { isAllEmployees: boolean; WEIds: string[]; positionEntIds: string[] };
  schedules: PerReviewer<ReviewSchedule> & {
    scheduleType: ScheduleType;
    isForever?: boolean;
    recurrenceEndDate?: LocalTime | null;
    evaluationPeriod?: string;
  };
  definitions: PerReviewer<ReviewDefinition>;
  /** `frequency` is in days. */
  reviewAdditionalReminders: { reviewTypeId: number; frequency?: number }[];
  /**
   * The ID of a new review's save request, which the page generates. A retry sends the same ID, so
   * that the review isn't saved twice. Not every service supports it.
   */
  requestId?: string;
}

export type ReviewState = OneOf<typeof reviewStates>;
export interface ReviewSummary
  extends Pick<Review, 'title' | 'description' | 'status' | 'requestId'> {
  reviewId: number;
  isImported?: boolean;
  assessmentCount?: number;
  peerAssessmentCount?: number;
  /**
   * `relativeStart` is the number of days from each employee's own date to the first day of the
   * review.
   */
  period: { startDate?: LocalTime; endDate?: LocalTime; relativeStart?: number };
  schedules: PerReviewer<
    ReviewSchedule & {
      incompleteRevieweeAssessmentCount?: number;
      allAssessmentsHaveCompleted?: boolean;
    }
  > & {
    scheduleType?: ScheduleType | 'ongoing';
    isForever?: boolean;
    /** The last day on which the review can recur. */
    endDate?: LocalTime;
    evaluationPeriod?: string;
  };
}

/**
 * What one reviewer writes about one reviewee. It is created on its first day, and has no ID until
 * then.
 */
export interface ReviewAssessment {
  assessmentId?: number;
  reviewType?: ReviewerType;
  assessmentStatusId?: AssessmentStatus;
  startDate?: LocalTime;
  endDate?: LocalTime;
  reviewee: { weId?: string };
  /** Missing if the reviewee has no supervisor. A reviewer who isn't an employee has a `uuId`. */
  reviewer?: { weId?: string; uuId?: string; firstName?: string; lastName?: string };
  needsAcknowledgment?: boolean;
}
export interface RevieweeStatus {
  reviewId?: number;
  weId: string;
  workerId?: string;
  firstName?: string;
  lastName?: string;
  employeeId?: string;
  photoId?: string;
  assessments: ReviewAssessment[];
}

/** An employee or another user who can write reviews. Only employees can be reviewed. */
export interface ReviewEmployee {
  /** The `weid`. Missing for users who aren't employees. */
  workerId?: string;
  userId?: string;
  firstName?: string;
  lastName?: string;
  employeeId?: string;
  photoId?: string;
  photoType?: string;
  /** "ACTV" and "ACTIVE" mean the same. */
  employmentStatus?: 'ACTV' | 'ACTIVE' | (string & {});
  hireDate?: LocalTime;
}
export interface ReviewPosition {
  positionEntId: string;
  title: string;
  /** The `weid` of each employee with this position. */
  workerIds: string[];
}

export interface QuestionTopic extends ReviewTopic {
  questions: LibraryQuestion[];
}
interface LibraryQuestion {
  questionId: number;
  topicId: number;
  text: string;
}
