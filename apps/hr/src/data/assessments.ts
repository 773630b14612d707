import type { OneOf } from '@vandrel/core/one-of';
import type { dueDateStatuses, importStatuses } from './assessment-codes';
import type {
  AssessmentStatus,
  LocalTime,
  Question,
  Review,
  ReviewAssessment,
  ReviewerType,
  ReviewSummary,
  ScoringMethod,
  ScoringValue,
  Section,
} from './review-records';

/** What people say in a review, and what is said of them. */

export interface ReviewPerson {
  weId?: string;
  /** Of somebody who is only a user. */
  uuId?: string;
  firstName?: string;
  lastName?: string;
  photoId?: string;
}

/** What the user has to fill in, also what is overdue while its review goes on. */
export interface AssignedAssessment {
  assessmentId: number;
  reviewId: number;
  reviewTitle?: string;
  reviewType?: ReviewerType;
  status?: AssessmentStatus;
  /** The last day. */
  endDate?: LocalTime;
  dueDateStatus?: OneOf<typeof dueDateStatuses>;
  daysUntilDue?: number;
  reviewee: ReviewPerson;
  /** `newHireScheduleTypeId`, or another. */
  scheduleTypeId?: number;
  reviewPeriodStartDate?: LocalTime;
  reviewPeriodEndDate?: LocalTime;
}

export interface AnsweredQuestion extends Question {
  /** Null until somebody has chosen one. Sent with `id`, `value` and `description`. */
  score?: (Pick<ScoringValue, 'value'> & { id?: number; title?: string; description?: string }) | null;
  writtenResponse?: string;
}
export interface AnsweredSection extends Section {
  questions: AnsweredQuestion[];
}
/** As whoever fills it in gets it, its questions with their texts. */
export interface AssessmentQuestions {
  assessmentId: number;
  status: AssessmentStatus;
  sections: AnsweredSection[];
  /** From when on the reviewed can read it. Left out, as soon as it is complete. */
  effectiveVisibilityDate?: LocalTime;
}

/** Who fills it in from now on. */
export interface NewReviewer {
  weid?: string;
  userId?: string;
}

/** The reviewed may read what they have said themselves, and what their supervisor has from its day on. */
export interface CompletedAssessment {
  assessmentId: number;
  reviewId: number;
  reviewTitle?: string;
  reviewType?: ReviewerType;
  status?: AssessmentStatus;
  reviewee: ReviewPerson;
  reviewer?: ReviewPerson;
  sections: AnsweredSection[];
  scoringMethod?: ScoringMethod;
  /** Of what came from elsewhere, and has no questions. */
  averageScore?: number;
  overallScore?: number;
  maximumScore?: number;
  completedDate?: LocalTime;
  /** The day on which the reviewed could read it first: days to acknowledge it are counted from there. */
  effectiveVisibilityDate?: LocalTime;
  acknowledgmentPeriodValue?: number;
  /** The reviewed has to say that they have read it: `acknowledgmentDate` tells when they did. */
  needsAcknowledgment?: boolean;
  acknowledgmentDate?: LocalTime;
  finalComment?: string;
  /** What the user may do with it. Not every service says so: it refuses what they may not. */
  may?: { acknowledge: boolean; reopen: boolean };
  /** The former application’s have these. */
  supervisorComments?: string;
  goals?: { goal?: string; targetDate?: LocalTime }[];
  acknowledgements?: Acknowledgement[];
}
export interface Acknowledgement {
  signatureType?: 'Employee' | 'Supervisor' | 'Manager' | (string & {});
  signerDetails?: { name?: { familyName?: string; givenName?: string }; photoId?: string };
  dateTimeSigned?: LocalTime;
}

/** What has been said of the user, and waits for them to acknowledge it. */
export interface AssessmentToAcknowledge {
  reviewTitle?: string;
  assessment: { assessmentId: number; reviewId: number };
  effectiveVisibilityDate?: LocalTime;
  acknowledgmentPeriodValue?: number;
}
export interface AcknowledgmentResult {
  /** Whether the review asks for one at all. */
  needsAcknowledgment: boolean;
  assessment: { assessmentId: number; reviewId: number; acknowledgmentDate: LocalTime };
  finalComment?: string;
}
export interface RevieweeAssessment extends ReviewAssessment {
  effectiveVisibilityDate?: LocalTime;
}

export type RevieweeFilter = 'Active' | 'Past';
export interface RevieweeReview extends ReviewSummary {
  isHroReview?: boolean;
  /** Of each kind what has come out, as far as the user may read it: 0 to 100 percent, or null where there is only text. */
  results?: { [Type in ReviewerType]?: number | null };
}

/** For which review the user has to choose peers. It only has those people whom they choose for. */
export interface PeerAssignment {
  review: Review;
  totalReviewees?: number;
}
/** By whom somebody is reviewed. Peers who have begun remain. */
export interface PeersOfReviewee {
  revieweeWEId: string;
  reviewers: { IsAllEmployees: false; WEIds: string[] };
}
export interface PeersAssigned {
  /** Left out where there are none. */
  revieweeToReviewers?: PeersOfReviewee[];
  /** Of the user’s own. */
  userAssessmentsCreated?: AssignedAssessment[];
  userAssessmentsDeleted?: AssignedAssessment[];
}

/** A file of past reviews. */
export interface ImportFile {
  id: number;
  name: string;
  status: OneOf<typeof importStatuses>;
  validRecordCount: number;
  errorRecordCount: number;
  errorRecords: ImportErrorRow[];
}
export type ImportField = 'employeeId' | 'reviewDate' | 'reviewerType' | 'score' | 'reviewerId';
export type ImportErrorRow = {
  /** As spreadsheets count: the first one names the columns. */
  rowNumber: number;
  /** Whom it is about, where that is known. */
  worker?: { familyName?: string; givenName?: string };
} & Record<ImportField, string> &
  Record<`${ImportField}Valid`, boolean>;

export interface ImportedReview {
  /** A new one has none. */
  reviewId?: number | null;
  caid: string;
  title: string;
  recurrence: 'instance' | (string & {});
  reviewPeriod: { startDate?: LocalTime; endDate?: LocalTime };
  /** The highest score of each kind that there is. */
  reviewTypes: { Manager?: number; Self?: number };
  /** In the order in which they came. */
  imports?: ImportFile[];
  hasManagerAssessments: boolean;
  hasSelfAssessments: boolean;
  /** Chosen by the page for a new one: sent again under the same, it is stored once. Not every service knows it. */
  requestId?: string;
}
