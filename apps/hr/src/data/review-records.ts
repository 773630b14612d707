import type { OneOf } from '@vandrel/core/one-of';
import type { assessmentStatuses, reviewerTypes, reviewStates, reviewStatuses, scheduleTypes } from './review-codes';

/**
 * A moment by the clock of whoever has entered it, in one of three forms: "1/15/2026, 12:00:00 AM", "1/15/2026" or
 * "2026-01-15T00:00:00". `noEndDay` is the day that stands for no end.
 */
export type LocalTime = string;

export type ReviewerType = (typeof reviewerTypes)[number];
type PerReviewer<T> = { [Type in ReviewerType]?: T };
export type ScheduleType = OneOf<typeof scheduleTypes>;
export type ReviewStatus = OneOf<typeof reviewStatuses>;
export type AssessmentStatus = OneOf<typeof assessmentStatuses>;

/** When somebody takes part. Where each person is reviewed around a day of their own, it is counted in days from there. */
export interface ReviewSchedule {
  /** Around such a day, the start of the `reviewPeriod`. */
  startDate?: LocalTime;
  /** "14.23:59:59" are fifteen whole days. For anniversaries it is a number of days: 365 and `relativeEnd`. */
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
  /** Above 0 it is one of the firm’s; 0: one that only this review has; below 0: made by whoever edits the review. */
  id: number;
  /** By which the review has kept it as it was then. */
  reviewScoringMethodId?: number;
  title: string;
  scoringValues: ScoringValue[];
}

export interface Question {
  /** Above 0 it is one of the library’s. */
  questionId?: number;
  topicId?: number;
  /** Of the company’s own questions. */
  text?: string;
  isScoringRequired: boolean;
  isWrittenResponseRequired: boolean;
}
export interface Section {
  /** Of new ones below 0, or left out. */
  sectionId?: number;
  name: string;
  description?: string;
  /** In percent: either all sections have one, and they make 100, or none has. */
  weight?: number;
  questions: Question[];
}
/** Of the company’s own questions. */
interface ReviewTopic {
  topicId: number;
  title: string;
}
export interface ReviewDefinition {
  sections: Section[];
  topics?: ReviewTopic[];
  /** Sent to the service, which answers `scoringMethod` in place of all four. */
  scoringMethodId?: number;
  reviewScoringMethodId?: number;
  scoringMethodTitle?: string;
  customScoringMethodDefinition?: ScoringMethod;
  scoringMethod?: ScoringMethod;
  /** Of managers: in how many days the reviewed confirm that they have read it. Left out, they don’t. */
  acknowledgmentPeriodValue?: number;
  /** Of managers: from when on the reviewed can read it. Left out, as soon as it is complete. */
  effectiveVisibilityDate?: LocalTime | null;
  /** Of peers. */
  revieweeToReviewers?: RevieweeToReviewers[];
}
export interface RevieweeToReviewers {
  revieweeWEId: string;
  /** When the first of these were asked. Not every service says it. */
  assessmentCreatedDate?: LocalTime;
  reviewers: { WEIdsStatuses: { ReviewerWEId: string; AssessmentStatusId: number }[] };
}

export interface Review {
  caId: string;
  /** A copy has that of the review that it was copied from. */
  reviewId?: number;
  title: string;
  description: string;
  /** It is not stored yet. */
  isNew: boolean;
  isCopy?: boolean;
  status?: ReviewStatus;
  /** Left out, they are. */
  areAssessmentsCreated?: boolean;
  /** Somebody has begun to fill one in. */
  isReviewStarted?: boolean;
  /** Of reviews after somebody has been hired: when they were. Of anniversaries, the year in which they are. */
  reviewPeriod: { startDate?: LocalTime; endDate?: LocalTime; period?: string };
  reviewees: { isAllEmployees: boolean; WEIds: string[]; positionEntIds: string[] };
  schedules: PerReviewer<ReviewSchedule> & {
    scheduleType: ScheduleType;
    isForever?: boolean;
    recurrenceEndDate?: LocalTime | null;
    evaluationPeriod?: string;
  };
  definitions: PerReviewer<ReviewDefinition>;
  /** Every so many days. */
  reviewAdditionalReminders: { reviewTypeId: number; frequency?: number }[];
  /** Chosen by the page for a new review: sent again under the same, it is stored once. Not every service knows it. */
  requestId?: string;
}

export type ReviewState = OneOf<typeof reviewStates>;
/** As lists have it. */
export interface ReviewSummary extends Pick<Review, 'title' | 'description' | 'status' | 'requestId'> {
  reviewId: number;
  isImported?: boolean;
  assessmentCount?: number;
  peerAssessmentCount?: number;
  /** `relativeStart`: how many days from each person’s own day the first begins. */
  period: { startDate?: LocalTime; endDate?: LocalTime; relativeStart?: number };
  schedules: PerReviewer<ReviewSchedule & { incompleteRevieweeAssessmentCount?: number; allAssessmentsHaveCompleted?: boolean }> & {
    scheduleType?: ScheduleType | 'ongoing';
    isForever?: boolean;
    /** Of the recurrence. */
    endDate?: LocalTime;
    evaluationPeriod?: string;
  };
}

/** What one person says about another in a review. It is made when their time begins: until then it has no id. */
export interface ReviewAssessment {
  assessmentId?: number;
  reviewType?: ReviewerType;
  assessmentStatusId?: AssessmentStatus;
  /** The first and the last day. */
  startDate?: LocalTime;
  endDate?: LocalTime;
  reviewee: { weId?: string };
  /** There is none for somebody without a supervisor. Whoever is only a user has a `uuId`. */
  reviewer?: { weId?: string; uuId?: string; firstName?: string; lastName?: string };
  needsAcknowledgment?: boolean;
}
/** Somebody who is reviewed. */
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

/** Somebody who may review, or be reviewed. */
export interface ReviewEmployee {
  /** The `weid`. Whoever is only a user has none. */
  workerId?: string;
  userId?: string;
  firstName?: string;
  lastName?: string;
  employeeId?: string;
  photoId?: string;
  photoType?: string;
  /** "ACTV" and "ACTIVE" are the same. */
  employmentStatus?: 'ACTV' | 'ACTIVE' | (string & {});
  hireDate?: LocalTime;
}
export interface ReviewPosition {
  positionEntId: string;
  title: string;
  /** The `weid`s of those who hold it. */
  workerIds: string[];
}

/** Of the library from which reviews are made. */
export interface QuestionTopic extends ReviewTopic {
  questions: LibraryQuestion[];
}
interface LibraryQuestion {
  questionId: number;
  topicId: number;
  text: string;
}
