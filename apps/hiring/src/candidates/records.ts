import type { Day } from '@vandrel/core/day';
import type { EnteredAddress } from '@vandrel/people/adding';
import type { JobApplication, OpenedJob, Salary } from '../records';

/** What opens a candidate. Tasks and tiles know only ids: the drawer asks for the application and its job itself. */
export interface CandidateDrawerContext {
  qelCaid: string;
  applicantId: string;
  job: Pick<OpenedJob, 'id'> & Partial<OpenedJob>;
  /** Where the drawer was opened from, such as "CandidateSearch". */
  source: string;
  applicantName?: string;
  applyDate?: string;
  status?: string;
}

/** One person, whatever they have applied for. What nobody has told is left out. */
export interface Applicant {
  applicantId: string;
  firstName: string;
  lastName: string;
  email: string;
  phone?: string;
  address?: EnteredAddress;
  /** As the applicant typed them: they may lead anywhere, or nowhere. */
  websiteUrl?: string;
  linkedInUrl?: string;
  experience?: { employer?: string; title?: string; from?: string; to?: string; description?: string }[];
  education?: { school?: string; degree?: string; year?: string }[];
}
/** What can be corrected in it. */
export type PersonalInfo = Pick<Applicant, 'firstName' | 'lastName' | 'email' | 'phone' | 'address'>;

/** An application as it is opened, with whoever has applied. */
export interface Candidate extends JobApplication {
  applicant: Applicant;
  documents?: CandidateDocument[];
  answers?: { question: string; answer: string }[];
  /** What the user may do here. A colleague who was asked for feedback reads and rates, and sees the notes meant for them. */
  rights?: { change?: boolean; hire?: boolean; note?: boolean; rate?: boolean; tools?: boolean };
}
export interface CandidateDocument {
  documentId: string;
  fileName: string;
  added?: string;
}

/** Somebody of the company who may read a note, or be asked what they think. */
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
  /** Whether the user wrote it, and may change it. */
  isOwn?: boolean;
}
export interface NoteReply extends Written {
  text: string;
}
/** The service hands it to nobody but its author and its readers; without readers, to its author alone. */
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

/** Somebody was asked what they think of a candidate. It is done once they have rated. */
export interface FeedbackRequest {
  individual: Individual;
  requestedOn: string;
  dueDate?: string;
  isDone?: boolean;
}
/** The same, on the side of who was asked. */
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

/** An invitation to an interview, which the candidate answers at the scheduler’s. */
export interface SchedulingRequest {
  schedulingId: string;
  schedulingUrl?: string;
  dashboardUrl?: string;
  summary?: string;
  companyName?: string;
  duration?: { minutes: number };
  created?: string;
}

/** What the company asked the screening vendor to find out. The vendor says how far it is, in its own words. */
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
/** How the company stands with the vendor; the answer to `clientIntegrations`. */
export interface ClientIntegrations {
  backgroundScreening?: { isConnected: boolean; vendorName?: string };
}

/** Where somebody can be hired into, and how. */
export interface HireOptions {
  companies: { caid: string; clientId: string; name: string; clientType?: string }[];
  /** Of `hireTypes`. */
  hireTypes: string[];
  /** Of `hireActions`; left out, there is nothing to choose. */
  actions?: string[];
}
export interface HireRequest {
  caid: string;
  hireType: string;
}

/** What somebody is offered who may be hired. */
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
