/** A moment. Of a day it is midnight in UTC; the epoch stands for no first day, and the end of the year 9999 for no last one. */
export type Instant = string;

export type DocumentType = 'COMPANY' | 'LIBRARY' | 'WORKER';
/** What is asked of a reader. A list is narrowed by all but `FILLABLE_ESIGN`, whose documents are found by either of its halves. */
export type DocumentAction = 'ACKNOWLEDGE' | 'E_SIGNATURE' | 'FILLABLE_FORM' | 'FILLABLE_ESIGN' | 'UPLOAD_REQUEST' | 'NONE';

/** As the service sends it. Lists, drawers and the reader share this one record. */
export interface DocumentRecord {
  id: string;
  type: DocumentType;
  baseName: string;
  fileExtension?: string;
  fullName: string;
  fileName?: string;
  mimeType?: string;
  category: string;
  classification?: 'FILLABLEDOC' | 'I9' | 'PEO_ONBOARDING' | (string & {});
  /** Of a company's document, and of a person's. */
  status: 'ACTIVE' | 'UPCOMING' | 'ENDED' | 'EXPIRED';
  /** It stands elsewhere. */
  webLink?: string;
  /** `referenceType`: "VIEW" or "DOWNLOAD", in any letter case. */
  externalReferences?: { referenceType: string; referenceValue: string }[];
  /** Its link opens without a warning. */
  hideRedirectDialog?: boolean;

  eSign?: boolean;
  isFillable?: boolean;
  acknowledge?: boolean;
  companyDocumentRequest?: boolean;
  workerEditableCustomFieldIndicator?: boolean;
  /** Who has to sign, where that is more than the reader. */
  documentSigners?: DocumentSigner[];
  /** What the reader agrees to. */
  ackMessage?: string;
  ackRequestDate?: Instant;
  ackDaysUntilDue?: number;
  /** When the reader has acknowledged or signed. */
  ackDate?: Instant;
  isNeedsAttn: boolean;

  /** Somebody is asked for a document; `reqPending` until it is there. */
  isRequest?: boolean;
  reqPending?: boolean;
  reqParent?: string;
  reqTitle?: string;
  reqMessage?: string;
  reqDueDate?: Instant;

  startDate?: Instant | null;
  endDate?: Instant | null;
  createdOn: Instant;
  updatedOn?: Instant;
  createdBySSOGuid?: string;
  /** Left out, it can be deleted. */
  isDeletable?: boolean;
  /** For new workers, too. */
  onboarding?: boolean;
  /** Whom a company's document is for, besides single people. */
  sharedGroups?: string[];
}

/** One of a person's documents. Of type "COMPANY" it is the company's own, which is shared with them. */
export interface WorkerDocumentRecord extends DocumentRecord {
  weId: string;
  /** The company's document that this is the person's copy of. */
  parentId?: string;
  expirationDate?: Instant | null;
  expirationReminderDays?: number;
  workerVisible?: boolean;
  workerVisibleDate?: Instant | null;
  securityGuids?: string[];
  templateType?: string;
}

export interface DocumentSigner {
  signerOrder: 1 | 2;
  signerTypeId: 'WORKER_SIGNER' | 'MANAGER_SIGNER' | 'STATIC_WEID_SIGNER';
  signerIdentifier?: string;
}

/** Of every list that the service sends. */
export interface Answer<T> {
  /** Left out where there is nothing. */
  content?: T[];
  metadata?: { pagination?: { total: number } };
  errors?: { description: string }[];
}

/** How the list of a company's documents is asked for: sorted by name, whatever column the page shows as sorted. */
export interface ListQuery {
  offset: number;
  limit: number;
  sortAsc: boolean;
  search?: string;
  category?: string[];
  /** These three in capitals. */
  action?: string[];
  fileType?: string[];
  status?: string[];
  onboardingOnly?: boolean[];
}

/** What the service changes of a document. Whoever acknowledges one that is shared gets a copy, which has another id. */
export interface DocumentUpdate {
  type: DocumentType;
  /** Now: the service goes by its own clock. */
  ackDate?: Instant;
  category?: string;
}

/** A document's dates and category, as they are by now. */
export interface DocumentMetadata {
  ackDate?: Instant;
  startDate?: Instant | null;
  endDate?: Instant | null;
  ackDaysUntilDue?: number;
  requestTitle?: string;
  category: string;
}

export interface DocumentDetails {
  createdByUser?: { name: { givenName: string; familyName: string } };
  /** With how many people it is shared, and how many of them have done what it asks for. */
  shareInfo: { shareCount: number; actionCount: number };
}

/** Whether somebody looks after the library that the firm has for all its clients. */
export interface LibraryAccess {
  authorized: boolean;
}

export type CategoryType = 'COMPANY' | 'WORKER' | 'LIBRARY' | 'ALL';
/** Those that every company has, by their ids. The page has their names in the user's language. */
export type StandardCategory =
  'BENEFITS' | 'FORMS' | 'GENERAL' | 'ONBOARDING' | 'PAY_AND_TAXES' | 'POLICIES' | 'POSTERS' | 'SAFETY' | 'TRAINING';

export interface CategoryRecord {
  categoryId: StandardCategory | (string & {});
  categoryGuid: string;
  displayName: string;
  /** One of the company's own. */
  customCategory: boolean;
  /** In which lists it is offered, and how many documents it has there. */
  documentCategoryTypeInfo: { categoryType: CategoryType; customCategoryDocumentCount: number }[];
  /** What restricts it. */
  categorySecurityGuids?: string[] | null;
  hasAccess: boolean;
}

/** Somebody who is signed in, as one who works for a company. */
export interface WorkerIdentity {
  /** Of one company, or of several. */
  caid: string | string[];
  weid: string;
}
