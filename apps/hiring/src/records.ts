/** What the company’s own hiring service sends and takes. The outside job board’s records stand in `data/`. */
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
/** Amounts without "$" and ",": "15.50". One pay for all has no `maximumPay`. */
export interface Salary {
  minimumPay: string;
  maximumPay?: string;
  /** One of `payPeriods`. Not every service says it. */
  payPeriod?: string;
}

/** Who looks after a posting. `managersIn` reads them. */
export interface HiringManager {
  ueid: string;
  displayText: string;
  initials?: string;
  photoId?: string;
  /** Whether they have a right to hiring themselves. */
  hasHiringAdministration?: boolean;
}

/** What a job board has made of a posting. */
export interface BoardPost {
  /** Left out, it is. */
  selected?: boolean;
  /** Not every service says it, nor why. */
  status?: 'PUBLISHING' | 'PUBLISHED' | 'REFUSED';
  /** Why it was refused, for the user to read. */
  reason?: string;
}

/** What happens by itself: see `codes`. */
export interface StageAction {
  id?: string;
  trigger: string;
  type: string;
  /** Who is asked, by their `ueid`. A message goes to the applicant. */
  recipients: string[];
  text?: string;
}
export interface PipelineStage {
  id: string;
  name: string;
  isFinal: boolean;
  /** Where those stand who are hired: only a hire leads there. */
  isHired?: boolean;
  actions: StageAction[];
}
/** Postings copy its stages, and keep them when it changes. */
export interface PipelineTemplate {
  id: string;
  name: string;
  isDefault: boolean;
  stages: PipelineStage[];
  /** Not every service knows it. */
  requestId?: string;
}

/** As the service sends it, in the list without its description. */
export interface JobPosting {
  id: string;
  /** Where a draft was left. */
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
  /** Not every service knows it. */
  requestId?: string;
}

/**
 * What the wizard edits and sends. What is wrong with it comes as a 422 with messages, about a field by its `entityKey`: "title",
 * "locationId", "managers" … Of a draft only what can’t be stored, all of it once it is published. Phases, and what boards say, are the service’s: sent along, they would undo what has happened meanwhile. */
export type JobDraft = Pick<JobPosting, 'details' | 'state' | 'managers' | 'hiringPipelineTemplateId' | 'questionnaireId' | 'step'> & {
  id?: string;
  boards: string[];
};

export interface CandidateCount {
  total: number;
  unviewed: number;
}
type Shown = Omit<JobPosting, 'details' | 'boards' | 'managers' | 'step' | 'hiringPipelineTemplateId'> & {
  boards: Record<string, BoardPost & { label: string }>;
  managers: HiringManager[];
  status: string;
  statusKey: string;
  candidateCount?: CandidateCount;
};
/** A row of the job list. */
export type JobRow = Shown &
  JobDetails & {
    locationDetails: HiringLocation;
    /** Another one in the list has its title. */
    hasNamesake?: boolean;
  };
/** A job that is opened. */
export type OpenedJob = Omit<Shown, 'created'> & {
  details: JobDetails & { locationDetails: HiringLocation };
  preferredTab: number;
  boardStatuses: object;
};

/** One person may apply for several jobs, each time as an application of its own. */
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
  /** The name of the posting’s stage in which it is. */
  status: string;
  isStatusFinal: boolean;
  averageRating: number;
  /** False until somebody who hires has opened it. Not every service says it of each. */
  isViewed?: boolean;
  /** Left out where there is none, or where the service doesn’t say it of each of many. */
  hasResume?: boolean;
  hasCoverLetter?: boolean;
  /** Hired without a `weid`: still to be added to that company’s people. */
  hired?: { caid: string; weid?: string; hireType?: string };
}

/** How the company’s accounts at job boards stand. What nobody has entered is left out. */
export interface IndeedSettings {
  accountEmailSet?: boolean;
  publishJobs?: boolean;
}
export interface LinkedInSettings {
  linkedInAccountId?: string;
  linkedInAccountEmail?: string;
  indeedAccountEmail?: string;
}

/** JobTarget advertises a posting, on a site of its own. */
export interface JobTargetJob {
  /** Whether the company has an account there. */
  isIntegrated: boolean;
  isEasyApply?: boolean;
  url?: string;
}
/** Findem looks for people who might apply. */
export interface FindemConnection {
  isEligible: boolean;
  isConnected: boolean;
}
