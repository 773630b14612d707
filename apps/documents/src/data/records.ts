import type { Signature, TemplateType } from '@vandrel/people/forms';

export type { AppliedSignature, SignatureImage } from '@vandrel/people/forms';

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
  status?: 'ACTIVE' | 'UPCOMING' | 'ENDED' | 'EXPIRED';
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
  /** Who has to sign a form: its reader, and maybe somebody after them. */
  documentSigners?: DocumentSigner[];
  /** The same of a reader's copy, by their names. */
  ackSigners?: { signerIdentifier: string; signerOrder: SignerOrder }[];
  /** Who has signed. `ackDate` tells only that the reader has. */
  signatureRecords?: SignatureRecord[];
  /** "PARTIAL" while somebody is still to sign after the reader. */
  signatureStatus?: string;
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
  createdOn?: Instant;
  updatedOn?: Instant;
  createdBySSOGuid?: string;
  /** Left out, it can be deleted. */
  isDeletable?: boolean;
  /** For new workers, too. */
  onboarding?: boolean;
  /** Whom a company's document is for: groups, and people chosen by name. */
  sharedGroups?: string[];
  sharedWorkers?: string[];
  /** It is for new workers only: nobody finds it among their own documents. */
  myDocumentsHide?: boolean;
  /** How its readers are told of it, whatever they prefer themselves. Empty, as they prefer. */
  notificationOverrides?: NotificationMethod[];
}

export type NotificationMethod = 'email' | 'messageBoard' | 'mobilePush' | 'sms';

/** One of a person's documents. Of type "COMPANY" it is the company's own, which is shared with them. */
export interface WorkerDocumentRecord extends DocumentRecord {
  weId: string;
  /** The company's document that this is the person's copy of. */
  parentId?: string;
  /** For whoever signs after somebody else: who that is. */
  previousSignerFirstName?: string;
  previousSignerLastName?: string;
  expirationDate?: Instant | null;
  expirationReminderDays?: number;
  workerVisible?: boolean;
  workerVisibleDate?: Instant | null;
  securityGuids?: string[];
  templateType?: TemplateDocument | TemplateType;
}

export type SignerOrder = 1 | 2;
export interface DocumentSigner {
  signerOrder: SignerOrder;
  signerTypeId: 'WORKER_SIGNER' | 'MANAGER_SIGNER' | 'STATIC_WEID_SIGNER';
  signerIdentifier?: string;
}

/** Of every list that the service sends. */
export interface ListAnswer<T> {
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

/**
 * What the service changes of a document; what is left out stays. Whoever acknowledges one that is shared gets a copy, with another id.
 * Instead of a day that is taken away goes the beginning or the end of time.
 */
export interface DocumentUpdate {
  type: DocumentType;
  /** Now: the service goes by its own clock. */
  ackDate?: Instant;
  /** With its extension. */
  name?: string;
  category?: string;
  webLink?: string;
  startDate?: Instant;
  endDate?: Instant;

  workerVisible?: boolean;
  /** The end of the year 9999 takes the day away: from then on they see it at once. */
  workerVisibleDate?: Instant;
  expirationDate?: Instant;
  /** Of one that reminds of nothing: `noReminder` of `codes`. */
  expirationReminderDays?: number;

  /** Of a request that nobody has answered yet. */
  reqPending?: true;
  reqTitle?: string | null;
  reqMessage?: string | null;
  reqDueDate?: Instant;
}

/**
 * Part "metadata" of what is stored, beside the part "file" that a link and a request lack, and "notificationToggle".
 * 400 with `errors` where the category has been deleted, 424 with the document in `content` where it is stored, but nobody was told of it.
 */
interface Stored {
  /** Chosen by the page, one for each file: stored under it once, the document comes back whenever it is sent again. */
  uploadId?: string;
  type: DocumentType;
  /** With its extension; of a link what it is called. */
  name: string;
  category: string;
  mimeType?: string;
  size?: number;
  createdBySSOGuid?: string;
  lastModifiedBySSOGuid?: string;
}

/** For a company, for several of them, or for the library. */
export interface NewDocument extends Stored {
  type: 'COMPANY' | 'LIBRARY';
  webLink?: string;
  /** For several companies: whom it is stored for. */
  caIds?: string[];
  startDate?: Instant | null;
  endDate?: Instant | null;
  eSign?: boolean;
  acknowledge?: boolean;
  ackMessage?: string;
  ackDaysUntilDue?: number;
  onboarding?: boolean;
  myDocumentsHide?: boolean;
  sharedGroups?: string[];
  sharedWorkers?: string[];
  notificationOverrides?: NotificationMethod[];
}

/** One of a person's own. */
export interface NewWorkerDocument extends Stored {
  type: 'WORKER';
  caId: string;
  weId: string;
  webLink?: string;
  workerVisible?: boolean;
  workerVisibleDate?: Instant | null;
  expirationDate?: Instant | null;
  expirationReminderDays?: number | null;
}

/** Asks a person for a document, and those in the part "additionalWeids" as well: each gets a request, and all of them come back. */
export interface NewRequest extends Omit<Stored, 'name'> {
  type: 'WORKER';
  caId: string;
  weId: string;
  request: true;
  reqTitle: string;
  reqMessage?: string | null;
  reqDueDate?: Instant | null;
}

/** Goes to `common/documents/metadata/:id/file` with the file that answers a request: the document keeps the request's id. */
export type RequestAnswer = Omit<Stored, 'type' | 'category'> & Pick<NewWorkerDocument, 'expirationDate' | 'expirationReminderDays'>;

/** Asks everybody, or those of some groups, for a document. Each of them finds a request of their own, whose `parentId` is this one. */
export interface NewCompanyRequest extends Pick<Stored, 'uploadId' | 'category'> {
  reqTitle: string;
  reqMessage?: string | null;
  startDate?: Instant | null;
  endDate?: Instant | null;
  sharedGroups: string[];
  myDocumentsHide: true;
}

/** Of a document that was stored for several companies: one record for each, but for those that have not taken it. */
export interface StoredForCompanies extends ListAnswer<DocumentRecord & { caId: string }> {
  failed?: string[];
}

/** A document's dates and category, as they are by now. */
export interface DocumentMetadata {
  ackDate?: Instant;
  startDate?: Instant | null;
  endDate?: Instant | null;
  ackDaysUntilDue?: number;
  requestTitle?: string;
  reqMessage?: string | null;
  category?: string;
}

export interface DocumentDetails {
  createdByUser?: { name?: { givenName?: string; familyName?: string } };
  /** With how many people it is shared, and how many of them have done what it asks for. */
  shareInfo?: { shareCount: number; actionCount: number };
}

/** Whether somebody looks after the library that the firm has for all its clients. */
export interface LibraryAccess {
  authorized?: boolean;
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
  customCategory?: boolean;
  /** In which lists it is offered, and how many documents it has there. */
  documentCategoryTypeInfo?: { categoryType: CategoryType; customCategoryDocumentCount: number }[];
  /** What restricts it. */
  categorySecurityGuids?: string[] | null;
  hasAccess?: boolean;
}

/** Somebody who is signed in, as one who works for a company. */
export interface WorkerIdentity {
  /** Of one company, or of several. */
  caid: string | string[];
  weid: string;
}

/** Whose documents somebody looks at. */
export interface PersonRecord {
  firstName?: string;
  middleName?: string;
  lastName?: string;
  photoId?: string;
  photoType?: string;
  workerType?: string;
  companyContractor?: boolean;
  companyName?: string;
  /** Left out, they have no account in which they could be told of anything. */
  userId?: string;
}

/** Name and types of a category, as part "categoryInfo". */
export interface CategoryInfo {
  displayName: string;
  documentCategoryTypeInfo: { categoryType: CategoryType }[];
}

export type GroupType = 'organizations' | 'locations' | 'positions' | 'workerTypes' | 'employmentTypes';
/** Some of a company's people. No two groups have one id, whatever their types. */
export interface ShareGroup {
  id: string;
  displayName?: string;
}
export interface CompanyIndividual {
  weid: string;
  name?: { familyName?: string; givenName?: string };
  employeeId?: string;
}

/** Whom a company can share with, as far as the user may see them. */
export interface CommonShareData {
  individuals: CompanyIndividual[];
  groups: Partial<Record<GroupType, ShareGroup[]>>;
  /** The group that everybody belongs to. */
  shareAllId: string;
}

/** With whom a document is shared, and how. */
export interface ShareData {
  /** Chosen by name. */
  individuals: CompanyIndividual[];
  /** Ids, also that of everybody's, and those of groups that the user isn't offered. */
  sharedGroups: string[];
  onboarding: boolean;
  myDocumentsHide: boolean;
  ackDaysUntilDue?: number;
  notificationOverrides: NotificationMethod[];
  /** All whom it reaches. */
  numberOfWorkers: number;
}

/** A change of a document's sharing: only what differs. The whole document is the answer. */
export interface ShareRequest {
  groupsAdded: string[];
  groupsRemoved: string[];
  workersAdded: string[];
  workersRemoved: string[];
}
export interface ShareUpdate extends ShareRequest {
  /** 0 takes them away. */
  ackDaysUntilDue?: number;
  onboarding?: boolean;
  myDocumentsHide?: boolean;
  notificationOverrides?: NotificationMethod[];
}

/** Somebody whom a document reaches, and how far they are. */
export interface SharedIndividual {
  weid: string;
  photoId?: string;
  familyName?: string;
  givenName?: string;
  employeeId?: string;
  /** Of their own document, where one was asked for. */
  docModifiedDate?: Instant;
  isReqPending?: boolean;
  ackDueDate?: Instant;
  ackDate?: Instant;
  /** The last time: by this one knows whether a reminder has gone out whose answer was lost. */
  remindedOn?: Instant;
  /** Who signs their copy after them. Empty where nobody is named yet; left out where the reader signs alone. */
  additionalSigners?: SharedIndividual[];
}
export interface SharedIndividuals {
  individuals?: SharedIndividual[];
}

// Signing

/**
 * A signature is applied with POST `esign/apply/:id`, which signs nothing yet, and is confirmed with POST `esign/confirm/:id/:ticket`; of a
 * document with a `templateType` with `esign/confirmV2/…`, which answers with the one record and no list. `:id` is the `signedDocId`, where
 * there is one. GET `esign/contents/:ticket/:id` is the signed file, `esign/report/:id` tells who has signed it and when, and `esign/terms`
 * what it means to sign here. All of them with `?caid=`, and `weid=`.
 *
 * 410 where it is gone.
 */
export interface SignatureRecord extends Signature {
  signerOrder: SignerOrder;
}
/** Part "metadata" of what is confirmed. */
export interface SignatureConfirmation {
  caId: string;
  weId: string;
  currentTemplateType?: string;
  signatureRecords: [SignatureRecord];
  type: 'WORKER';
  name: string;
  /** A signature alone is asked for, and nothing to be filled in. */
  eSign: boolean;
}

/** Has somebody else sign after the reader: POST `esign/reassign/:caid`. Refused with status 200 and `errors`, whose `code` is the status. */
export interface SignerChange {
  parentDocId: string;
  signatureAssignment: [{ whichSignatureOrder: SignerOrder; whichWorkerWeid: string; newWeid: string }];
}
export interface SignerChangeAnswer {
  errors?: { code: string }[];
}

/** What the employer organization has new people sign. The notice follows the contract. */
export type TemplateDocument = 'PEO_CONTRACT' | 'PEO_MPNOTICE';

// Forms

/** What the file of a form says of it, sent with the file. */
interface FormFacts {
  /** The form itself. */
  docId?: string;
  baseName: string;
  fileExtension: string;
  classification?: string;
  isFillable: true;
  /** By its reader. */
  isFillingIn: boolean;
  /** Nobody has to sign it. */
  isCompleted: boolean;
  /** Takes the place of the form `docId`, unless somebody has filled that in: then a new one is stored beside it, with an id of its own. */
  isUpdate: boolean;
  /** What guards the personal data that stand in it. */
  securityGuids: string[];
  documentSigners: DocumentSigner[];
  /** It has fields that hold what the company keeps of its people. */
  customFieldIndicator: boolean;
}
/** Stored like any other document; changed with POST `company/documents/update/:caid`. */
export interface NewForm extends Omit<NewDocument, 'ackDaysUntilDue'>, FormFacts {
  /** Empty for several companies. */
  caId?: string;
  ackDaysUntilDue?: number | string | null;
}
/** Stored among the reader's own: however often it is sent, there is one copy. It counts as done where `isCompleted`; else it is signed next. */
export interface FilledForm extends Stored, FormFacts, Record<'ackDaysUntilDue' | 'startDate' | 'endDate', null> {
  type: 'WORKER';
  caId: string;
  docId: string;
}

export type CustomFieldType = 'Boolean' | 'Date' | 'Text' | 'Dropdown' | 'Numeric' | 'Numeric (0.00)' | 'Numeric (0.0000)';
interface CustomFieldFacts {
  entityKey: string;
  name: string;
  dataType: CustomFieldType;
  defaultBooleanValue?: boolean;
  defaultNumericValue?: number;
  defaultStringValue?: string;
}
/** What a company keeps of its people in fields of its own. */
export interface CustomField extends CustomFieldFacts {
  dropDownValues?: string[];
}
export interface CustomFieldCategory<Field> {
  entityKey: string;
  name: string;
  customFields?: Field[];
}
/** GET `customfields/:caid` */
export interface CustomFields {
  categories: CustomFieldCategory<CustomField>[];
}

/** A day as record, its month from 1 to 12. */
export interface DateRecord {
  year: number;
  month: number;
  date: number;
}
/** What one of them holds for a person; without a value, what it holds for everybody. */
export interface PersonalCustomField extends CustomFieldFacts {
  dropDownOptions?: { entityKey: string; name: string }[];
  defaultDateValue?: DateRecord;
  defaultDropdownEntityKey?: string;
  currentBooleanValue?: boolean;
  currentDateValue?: DateRecord;
  currentStringValue?: string;
  currentDropdownEntityKey?: string;
  currentNumericValue?: number;
}
/** GET `customfields/:caid/:weid?docId=…&parentDocId=…`: those in a form that its reader may fill in themselves. A POST there changes them. */
export interface PersonalCustomFields {
  categories: CustomFieldCategory<PersonalCustomField>[];
}
/** Of one that has changed: one of the values. */
export interface CustomFieldUpdate {
  entityKey: string;
  updatedBooleanValue?: boolean;
  updatedDateValue?: DateRecord | null;
  updatedNumericValue?: number | string;
  updatedTextValue?: string;
  updatedDropdownEntityKey?: string;
}
