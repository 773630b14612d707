import type { Day } from '@vandrel/core/day';
import type { EnteredAddress } from '@vandrel/people/adding';
import type { JobApplication, OpenedJob, Salary } from '../records';

/**
 * The context that opens a candidate. Tasks and tiles know only the IDs, so the drawer loads
 * everything else.
 */
export interface CandidateDrawerContext {
  qelCaid: string;
  applicantId: string;
  job: Pick<OpenedJob, 'id'> & Partial<OpenedJob>;
  /** The place from which the drawer was opened, such as "CandidateSearch". */
  source: string;
  applicantName?: string;
  applyDate?: string;
  status?: string;
}

/** One person, however many applications they have. Fields without a value are missing. */
export interface Applicant {
  applicantId: string;
  firstName: string;
  lastName: string;
  email: string;
  phone?: string;
  address?: EnteredAddress;
  /** Exactly as the applicant typed it, so it may not be a valid address. */
  websiteUrl?: string;
  linkedInUrl?: string;
  experience?: {
    employer?: string;
    title?: string;
    from?: string;
    to?: string;
    description?: string;
  }[];
  education?: { school?: string; degree?: string; year?: string }[];
}
/** The fields that users can correct. */
export type PersonalInfo = Pick<
  Applicant,
  'firstName' | 'lastName' | 'email' | 'phone' | 'address'
>;

/** One application, with its applicant. */
export interface Candidate extends JobApplication {
  applicant: Applicant;
  documents?: CandidateDocument[];
  answers?: { question: string; answer: string }[];
  /**
   * What the user may do. Colleagues who were asked for feedback can read the application, rate it,
   * and see the notes that are shared with them.
   */
  rights?: { change?: boolean; hire?: boolean; note?: boolean; rate?: boolean; tools?: boolean };
}
export interface CandidateDocument {
  documentId: string;
  fileName: string;
  added?: string;
}

/** A colleague who can read a note or give feedback. */
export interface Individual {
  ueid: string;
  displayText: string;
  initials?: string;
  photoId?: string;
}
interface Written {
  id: string;
  author: Individual;
  created: string;
  /** True if the user is the author. Only they can change it. */
  isOwn?: boolean;
}
export interface NoteReply extends Written {
  text: string;
}
/** The service sends a note only to its author and its readers. */
export interface Note extends Written {
  title?: string;
  text: string;
  visibleTo: Individual[];
  replies: NoteReply[];
}
export interface NoteDraft {
  title?: string;
  text: string;
  /** The `ueid` of each reader. */
  visibleTo: string[];
}
export interface Rating extends Written {
  stars: 1 | 2 | 3 | 4 | 5;
  comment?: string;
}
export type RatingDraft = Pick<Rating, 'stars' | 'comment'>;

/** A request to a colleague for feedback on a candidate. It is done once they have rated. */
export interface FeedbackRequest {
  individual: Individual;
  requestedOn: string;
  dueDate?: string;
  isDone?: boolean;
}
/** A feedback request as a task of the colleague who was asked. */
export interface FeedbackTask {
  taskId: string;
  applicantId: string;
  applicationId: string;
  jobPostId: string;
  candidateName: string;
  jobPostTitle: string;
  requestedBy?: string;
  requestedOn: string;
  dueDate?: string;
}

/** An invitation to an interview. The candidate answers it on the scheduler's website. */
export interface SchedulingRequest {
  schedulingId: string;
  schedulingUrl?: string;
  dashboardUrl?: string;
  summary?: string;
  companyName?: string;
  duration?: { minutes: number };
  created?: string;
}

/** A background screening. The vendor sends the status in its own words. */
export interface ScreeningOrder {
  orderId: string;
  status: string;
  requestedOn?: string;
  hasReport?: boolean;
  searches?: { name: string; status: string }[];
}
export interface Screening {
  orders: ScreeningOrder[];
}
/** The company's account with the screening vendor. */
export interface ClientIntegrations {
  backgroundScreening?: { isConnected: boolean; vendorName?: string };
}

/** The companies that can hire a candidate, and the types of employment. */
export interface HireOptions {
  companies: { caid: string; clientId: string; name: string; clientType?: string }[];
  /** Some of `hireTypes`. */
  hireTypes: string[];
  /** Some of `hireActions`. If missing, there is nothing to choose. */
  actions?: string[];
}
export interface HireRequest {
  caid: string;
  hireType: string;
}

export interface OfferDraft {
  text: string;
  salary?: Salary;
  startDate: Day;
  answerBy?: Day;
}
export interface Offer extends OfferDraft {
  id: string;
  created: string;
  /** One of `offerStates`. */
  state: string;
  requestId?: string;
}
