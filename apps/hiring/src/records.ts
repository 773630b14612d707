/**
 * The records of the company's own hiring service. Those of the outside job board are in
 * `job-board/records`.
 */
export interface HiringLocation {
  id: string;
  name: string;
  startDate?: string;
  endDate?: string;
  communication?: unknown;
}

export interface JobDetails {
  title: string;
  type: string;
  description: string;
  salary?: Salary;
  /** One of `workplaceTypes`. */
  workplaceType?: string;
}
/** Amounts have no "$" or ",", such as "15.50". A fixed pay has no `maximumPay`. */
export interface Salary {
  minimumPay: string;
  maximumPay?: string;
  /** One of `payPeriods`. Some services don't send it. */
  payPeriod?: string;
}

/**
 * A user who manages a posting. Read them with `managersIn`, because services use different field
 * names.
 */
export interface HiringManager {
  ueid: string;
  displayText: string;
  initials?: string;
  photoId?: string;
  /** True if they have the hiring right themselves. */
  hasHiringAdministration?: boolean;
}

/** The status of a posting on one job board. */
export interface BoardPost {
  /** If missing, it counts as true. */
  selected?: boolean;
  /** Some services don't send it, nor a `reason`. */
  status?: 'PUBLISHING' | 'PUBLISHED' | 'REFUSED';
  /** Why the board has refused the job, as a text for the user. */
  reason?: string;
}

/** An automatic action of a stage. The values of `trigger` and `type` are in `codes`. */
export interface StageAction {
  id?: string;
  trigger: string;
  type: string;
  /**
   * The `ueid` of each colleague who is asked for feedback. Empty for a message, which goes to the
   * applicant.
   */
  recipients: string[];
  text?: string;
}
export interface PipelineStage {
  id: string;
  name: string;
  isFinal: boolean;
  /** True for the stage of hired candidates. Only a hire moves them there. */
  isHired?: boolean;
  actions: StageAction[];
}
/**
 * A template for hiring processes. Postings copy its stages, and keep them if the template changes.
 */
export interface PipelineTemplate {
  id: string;
  name: string;
  isDefault: boolean;
  stages: PipelineStage[];
  /** Some services don't return it. */
  requestId?: string;
}

/** A posting as the service sends it. In lists, the description is missing. */
export interface JobPosting {
  id: string;
  /** The step of the wizard at which the user left a draft. */
  step?: string;
  details: JobDetails & { locationId: string };
  hiringPipelineTemplateId?: string;
  stages: PipelineStage[];
  questionnaireId?: string;
  state: string;
  phase: string;
  applyUrl?: string;
  boards?: Record<string, BoardPost>;
  managers?: HiringManager[];
  requisition?: object;
  requisitionId?: string;
  created: string;
  creatorGuid: string;
  findem?: { url?: string; pushedOn?: string };
  /** Some services don't return it. */
  requestId?: string;
}

/**
 * What the wizard edits and sends. The service returns 422 with messages if the input has errors.
 * Each message has the name of its field in `entityKey`, such as "title", "locationId" or
 * "managers". A draft is only checked for values that can't be saved, and a published posting for
 * everything. The phase and the status of boards are left out, because sending them would overwrite
 * newer values of the service.
 */
export type JobDraft = Pick<
  JobPosting,
  'details' | 'state' | 'managers' | 'hiringPipelineTemplateId' | 'questionnaireId' | 'step'
> & {
  id?: string;
  boards: string[];
};

export interface CandidateCount {
  total: number;
  unviewed: number;
}
type Shown = Omit<
  JobPosting,
  'details' | 'boards' | 'managers' | 'step' | 'hiringPipelineTemplateId'
> & {
  boards: Record<string, BoardPost & { label: string }>;
  managers: HiringManager[];
  status: string;
  statusKey: string;
  candidateCount?: CandidateCount;
};
export type JobRow = Shown &
  JobDetails & {
    locationDetails: HiringLocation;
    /** True if another job in the list has the same title. */
    hasNamesake?: boolean;
  };
export type OpenedJob = Omit<Shown, 'created'> & {
  details: JobDetails & { locationDetails: HiringLocation };
  preferredTab: number;
  boardStatuses: object;
};

/** One application for one job. The same person can have several. */
export interface JobApplication {
  applicationId: string;
  applicantId: string;
  jobPostId: string;
  firstName: string;
  lastName: string;
  email: string;
  jobPostTitle: string;
  location: string;
  applyDate: string;
  /** The name of the application's stage. */
  status: string;
  isStatusFinal: boolean;
  averageRating: number;
  /**
   * False until a user who hires has opened the application. Some services don't send it in every
   * response.
   */
  isViewed?: boolean;
  /** Missing if there is none, and in lists of some services. */
  hasResume?: boolean;
  hasCoverLetter?: boolean;
  /**
   * Set for a hired candidate. Without a `weid`, they still have to be added to the company's
   * employees.
   */
  hired?: { caid: string; weid?: string; hireType?: string };
}

/** The company's accounts at job boards. Fields without a value are missing. */
export interface IndeedSettings {
  accountEmailSet?: boolean;
  publishJobs?: boolean;
}
export interface LinkedInSettings {
  linkedInAccountId?: string;
  linkedInAccountEmail?: string;
  indeedAccountEmail?: string;
}

/** The posting at JobTarget, a partner that advertises jobs on its own website. */
export interface JobTargetJob {
  /** True if the company has an account there. */
  isIntegrated: boolean;
  isEasyApply?: boolean;
  url?: string;
}
/** The company's connection to Findem, a partner that searches for possible applicants. */
export interface FindemConnection {
  isEligible: boolean;
  isConnected: boolean;
}
