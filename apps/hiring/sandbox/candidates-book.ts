import type { Company, User, World } from '@vandrel/sandbox/world';
import type { Individual, Offer, OfferDraft, SchedulingRequest } from '../src/candidates/records';
import {
  certificateFile,
  hasCertificate,
  type Profile,
  sampleProfileOf,
} from './candidate-profiles';
import { addSampleNotes } from './candidates-samples';
import type { Applicant, KeptApplication, PostingBook } from './postings-book';

interface Written {
  id: string;
  author: Individual;
  writtenAt: number;
  requestId?: string;
}
export interface KeptNote extends Written {
  applicant: Applicant;
  title?: string;
  text: string;
  visibleTo: readonly Individual[];
  replies: (Written & { text: string })[];
}
export interface KeptFeedbackRequest {
  id: string;
  application: KeptApplication;
  individual: Individual;
  requestedBy: string;
  requestedAt: number;
}
export interface KeptDocument {
  id: string;
  applicant: Applicant;
  name: string;
  type: string;
  addedAt: number;
  content(): Promise<Uint8Array>;
  requestId?: string;
}
export interface KeptScreeningOrder {
  id: string;
  application: KeptApplication;
  orderedAt: number;
  requestId?: string;
}
export interface KeptOffer extends OfferDraft {
  id: string;
  application: KeptApplication;
  sentAt: number;
  state: Offer['state'];
  /** The email address of the user who sent the offer. It gets the applicant's answer. */
  sender: string;
  /** A secret that only the applicant knows, because it opens the offer. */
  token: string;
  requestId?: string;
}

export class CandidateBook {
  readonly notes: KeptNote[] = [];
  readonly offers: KeptOffer[] = [];
  readonly documents: KeptDocument[] = [];
  readonly screeningOrders: KeptScreeningOrder[] = [];
  readonly invitations: { applicant: Applicant; invitation: SchedulingRequest }[] = [];
  /** The tickets that sign users in to the screening vendor's pages. */
  readonly tickets = new Set<string>();
  hasScreeningAccount: boolean;
  private readonly profiles = new Map<Applicant, Profile>();

  constructor(
    readonly company: Company,
    readonly world: World,
  ) {
    this.hasScreeningAccount = company.caid === 'A10071';
    addSampleNotes(this);
  }

  get postings(): PostingBook {
    return this.world.book('postings', this.company);
  }
  get feedbackRequests(): KeptFeedbackRequest[] {
    return this.postings.feedbackRequests;
  }
  now = (): number => this.world.now().getTime();

  /** All applications of one applicant, the latest first. */
  applicationsOf = (applicantId: string | undefined): KeptApplication[] =>
    this.postings.applications
      .filter(({ applicant }) => applicant.id === applicantId)
      .toSorted((one, other) => other.appliedAt - one.appliedAt);

  /** Callers may change the returned profile. */
  profileOf(applicant: Applicant): Profile {
    const profile = this.profiles.get(applicant) ?? sampleProfileOf(applicant);
    this.profiles.set(applicant, profile);
    return profile;
  }
  documentsOf(applicant: Applicant): KeptDocument[] {
    const sent = this.documents.filter((document) => document.applicant === applicant);
    if (!hasCertificate(applicant)) return sent;
    const certificate = {
      id: `${applicant.id}-1`,
      applicant,
      name: 'Certificate.pdf',
      type: 'application/pdf',
    };
    return [
      {
        ...certificate,
        addedAt: this.applicationsOf(applicant.id)[0]!.appliedAt,
        content: () => certificateFile(applicant),
      },
      ...sent,
    ];
  }
}

/**
 * The ID of a user within the company: that of the employee if they are one, and otherwise that of
 * the user.
 */
export const ueidOf = ({ weid, guid }: User): string => weid ?? guid;
