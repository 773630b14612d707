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

export interface ReviewPerson {
  weId?: string;
  /** The ID of a user who isn't an employee. */
  uuId?: string;
  firstName?: string;
  lastName?: string;
  photoId?: string;
}

/**
 * An assessment that the user has to fill in. Overdue ones are included as long as their review is
 * active.
 */
export interface AssignedAssessment {
  assessmentId: number;
  reviewId: number;
  reviewTitle?: string;
  reviewType?: ReviewerType;
  status?: AssessmentStatus;
  /** The last day on which the user can fill it in. */
  endDate?: LocalTime;
  dueDateStatus?: OneOf<typeof dueDateStatuses>;
  daysUntilDue?: number;
  reviewee: ReviewPerson;
  /** Only `newHireScheduleTypeId` has a meaning here. */
  scheduleTypeId?: number;
  reviewPeriodStartDate?: LocalTime;
  reviewPeriodEndDate?: LocalTime;
}

export interface AnsweredQuestion extends Question {
  /** Null until a score is chosen. A save sends `id`, `value` and `description`. */
  score?:
    | (Pick<ScoringValue, 'value'> & { id?: number; title?: string; description?: string })
    | null;
  writtenResponse?: string;
}
export interface AnsweredSection extends Section {
  questions: AnsweredQuestion[];
}
/** The questions as the reviewer gets them, each with its text. */
export interface AssessmentQuestions {
  assessmentId: number;
  status: AssessmentStatus;
  sections: AnsweredSection[];
  /**
   * The first day on which the reviewee can read the answers. If missing, they can read them once
   * the assessment is complete.
   */
  effectiveVisibilityDate?: LocalTime;
}

export interface NewReviewer {
  weid?: string;
  userId?: string;
}

/**
 * An assessment to read. Reviewees can read their own self-assessment, and their manager's from its
 * visibility date on.
 */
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
  /**
   * This field and the next two belong to assessments without questions, which were imported or
   * come from the former application.
   */
  averageScore?: number;
  overallScore?: number;
  maximumScore?: number;
  completedDate?: LocalTime;
  /**
   * The first day on which the reviewee could read the assessment. The acknowledgment period starts
   * on this day.
   */
  effectiveVisibilityDate?: LocalTime;
  acknowledgmentPeriodValue?: number;
  /**
   * True if the reviewee must acknowledge the assessment. `acknowledgmentDate` is the day on which
   * they did.
   */
  needsAcknowledgment?: boolean;
  acknowledgmentDate?: LocalTime;
  finalComment?: string;
  /** What the user may do. Some services don't send this, and refuse the request instead. */
  may?: { acknowledge: boolean; reopen: boolean };
  /** Only assessments from the former application have this field and the next two. */
  supervisorComments?: string;
  goals?: { goal?: string; targetDate?: LocalTime }[];
  acknowledgements?: Acknowledgement[];
}
export interface Acknowledgement {
  signatureType?: 'Employee' | 'Supervisor' | 'Manager' | (string & {});
  signerDetails?: { name?: { familyName?: string; givenName?: string }; photoId?: string };
  dateTimeSigned?: LocalTime;
}

export interface AssessmentToAcknowledge {
  reviewTitle?: string;
  assessment: { assessmentId: number; reviewId: number };
  effectiveVisibilityDate?: LocalTime;
  acknowledgmentPeriodValue?: number;
}
export interface AcknowledgmentResult {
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
  /**
   * The results that the user may see, by reviewer type: 0 to 100 percent, or null if there is only
   * text.
   */
  results?: { [Type in ReviewerType]?: number | null };
}

/**
 * A review for which the user chooses peers. It contains only the reviewees whose peers they
 * choose.
 */
export interface PeerAssignment {
  review: Review;
  totalReviewees?: number;
}
/** The peers who review an employee. Peers who have already started can't be removed. */
export interface PeersOfReviewee {
  revieweeWEId: string;
  reviewers: { IsAllEmployees: false; WEIds: string[] };
}
export interface PeersAssigned {
  revieweeToReviewers?: PeersOfReviewee[];
  /** The user's own assessments that the change has created. */
  userAssessmentsCreated?: AssignedAssessment[];
  userAssessmentsDeleted?: AssignedAssessment[];
}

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
  /** Counted as in a spreadsheet: row 1 contains the column names. */
  rowNumber: number;
  /** The reviewee, if the employee is known. */
  worker?: { familyName?: string; givenName?: string };
} & Record<ImportField, string> &
  Record<`${ImportField}Valid`, boolean>;

export interface ImportedReview {
  /** Null or missing for a new import. */
  reviewId?: number | null;
  caid: string;
  title: string;
  recurrence: 'instance' | (string & {});
  reviewPeriod: { startDate?: LocalTime; endDate?: LocalTime };
  /** The highest possible score for each reviewer type in the files. */
  reviewTypes: { Manager?: number; Self?: number };
  /** In the order in which they were uploaded. */
  imports?: ImportFile[];
  hasManagerAssessments: boolean;
  hasSelfAssessments: boolean;
  /**
   * The ID of a new import's save request, which the page generates. A retry sends the same ID, so
   * that the import isn't saved twice. Not every service supports it.
   */
  requestId?: string;
}
