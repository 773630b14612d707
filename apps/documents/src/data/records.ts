import type { Signature, TemplateType } from '@vandrel/people/forms';

export type { AppliedSignature, SignatureImage } from '@vandrel/people/forms';

/**
 * A moment in UTC. Days are sent as midnight. The year 1970 stands for "no first day", and the end
 * of the year 9999 for "no last day".
 */
export type Instant = string;

export type DocumentType = 'COMPANY' | 'LIBRARY' | 'WORKER';
/**
 * What a document asks of its reader. All values but `FILLABLE_ESIGN` can be used as a filter.
 * Documents with that value are found by both `FILLABLE_FORM` and `E_SIGNATURE`.
 */
export type DocumentAction =
  'ACKNOWLEDGE' | 'E_SIGNATURE' | 'FILLABLE_FORM' | 'FILLABLE_ESIGN' | 'UPLOAD_REQUEST' | 'NONE';

/** A document as the service sends it. Lists, drawers and the document viewer use this record. */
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
  status?: 'ACTIVE' | 'UPCOMING' | 'ENDED' | 'EXPIRED';
  /** The address of a document that is stored elsewhere. */
  webLink?: string;
  /**
   * Addresses in other systems. `referenceType` is "VIEW" or "DOWNLOAD", in upper or lower case.
   */
  externalReferences?: { referenceType: string; referenceValue: string }[];
  /** True if the link opens without a warning. */
  hideRedirectDialog?: boolean;

  eSign?: boolean;
  isFillable?: boolean;
  acknowledge?: boolean;
  companyDocumentRequest?: boolean;
  workerEditableCustomFieldIndicator?: boolean;
  /** The signers of a form: the reader, and sometimes a second person. */
  documentSigners?: DocumentSigner[];
  /** The signers of a reader's own copy, by `weid`. */
  ackSigners?: { signerIdentifier: string; signerOrder: SignerOrder }[];
  /** The signatures so far. `ackDate` only says that the reader has signed. */
  signatureRecords?: SignatureRecord[];
  /** "PARTIAL" while the second signature is missing. */
  signatureStatus?: string;
  /** The statement that the reader agrees to. */
  ackMessage?: string;
  ackRequestDate?: Instant;
  ackDaysUntilDue?: number;
  /** When the reader acknowledged or signed the document. */
  ackDate?: Instant;
  isNeedsAttn: boolean;

  /**
   * True for a request: the person is asked to send this document. `reqPending` is true until they
   * have sent it.
   */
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
  /** If missing, the document can be deleted. */
  isDeletable?: boolean;
  /** True if the document is also part of a new employee's tasks. */
  onboarding?: boolean;
  /** The ids of the groups and people with whom a company document is shared. */
  sharedGroups?: string[];
  sharedWorkers?: string[];
  /**
   * True if only new employees get the document, among their tasks. Their own lists don't contain
   * it.
   */
  myDocumentsHide?: boolean;
  /**
   * How readers are notified, regardless of their own preferences. If empty, their preferences
   * apply.
   */
  notificationOverrides?: NotificationMethod[];
}

export type NotificationMethod = 'email' | 'messageBoard' | 'mobilePush' | 'sms';

/** A document in a person's own list. If its type is "COMPANY", the company shares it with them. */
export interface WorkerDocumentRecord extends DocumentRecord {
  weId: string;
  /** The id of the company document from which this copy was made. */
  parentId?: string;
  /** The name of the first signer. Only sent to the second signer. */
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

/** The format of all lists that the service sends. */
export interface ListAnswer<T> {
  /** Missing if the list is empty. */
  content?: T[];
  metadata?: { pagination?: { total: number } };
  errors?: { description: string }[];
}

/**
 * The query for a company's documents. They are sorted by name, whatever column the page is sorted
 * by.
 */
export interface ListQuery {
  offset: number;
  limit: number;
  sortAsc: boolean;
  search?: string;
  category?: string[];
  /** `action`, `fileType` and `status` take their values in upper case. */
  action?: string[];
  fileType?: string[];
  status?: string[];
  onboardingOnly?: boolean[];
}

/**
 * A change to a document. Missing members stay as they are. To remove a date, the beginning or the
 * end of time is sent. When a reader acknowledges a shared document, they get a copy with a new id.
 */
export interface DocumentUpdate {
  type: DocumentType;
  /** The current time. The service ignores the value and uses its own clock. */
  ackDate?: Instant;
  /** Includes the extension. */
  name?: string;
  category?: string;
  webLink?: string;
  startDate?: Instant;
  endDate?: Instant;

  workerVisible?: boolean;
  /** The end of the year 9999 removes the day, so that the employee sees the document at once. */
  workerVisibleDate?: Instant;
  expirationDate?: Instant;
  /** `noReminder` of `codes` if there is no reminder. */
  expirationReminderDays?: number;

  /** Only sent for requests that aren't answered yet. */
  reqPending?: true;
  reqTitle?: string | null;
  reqMessage?: string | null;
  reqDueDate?: Instant;
}

/**
 * The part "metadata" of an upload. The other parts are "file" (missing for links and requests) and
 * "notificationToggle". The service answers with status 400 and `errors` if the category was
 * deleted. Status 424 means that the document in `content` is stored, but nobody could be notified.
 */
interface Stored {
  /**
   * Chosen by the page for each file. If the same id is sent again, the service returns the stored
   * document and doesn't store a second one.
   */
  uploadId?: string;
  type: DocumentType;
  /** For files, this includes the extension. */
  name: string;
  category: string;
  mimeType?: string;
  size?: number;
  createdBySSOGuid?: string;
  lastModifiedBySSOGuid?: string;
}

export interface NewDocument extends Stored {
  type: 'COMPANY' | 'LIBRARY';
  webLink?: string;
  /** The ids of the companies, if there are several. */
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

/**
 * Asks a person for a document, and also the people in the part "additionalWeids". Each gets a
 * request, and the response contains them all.
 */
export interface NewRequest extends Omit<Stored, 'name'> {
  type: 'WORKER';
  caId: string;
  weId: string;
  request: true;
  reqTitle: string;
  reqMessage?: string | null;
  reqDueDate?: Instant | null;
}

/**
 * The metadata of a file that answers a request. It is sent to
 * `common/documents/metadata/:id/file`. The document keeps the request's id.
 */
export type RequestAnswer = Omit<Stored, 'type' | 'category'> &
  Pick<NewWorkerDocument, 'expirationDate' | 'expirationReminderDays'>;

/**
 * Asks everybody, or the members of some groups, for a document. Each person gets a request of
 * their own, with the id of this one as `parentId`.
 */
export interface NewCompanyRequest extends Pick<Stored, 'uploadId' | 'category'> {
  reqTitle: string;
  reqMessage?: string | null;
  startDate?: Instant | null;
  endDate?: Instant | null;
  sharedGroups: string[];
  myDocumentsHide: true;
}

/**
 * The response for several companies. It has one record for each company, except for those that
 * have refused the document.
 */
export interface StoredForCompanies extends ListAnswer<DocumentRecord & { caId: string }> {
  failed?: string[];
}

/** The current dates and category of a document. */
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
  /**
   * The number of people with whom it is shared, and how many of them have done what it asks for.
   */
  shareInfo?: { shareCount: number; actionCount: number };
}

export interface LibraryAccess {
  authorized?: boolean;
}

export type CategoryType = 'COMPANY' | 'WORKER' | 'LIBRARY' | 'ALL';
/** The ids of the categories that every company has. The page translates their names. */
export type StandardCategory =
  | 'BENEFITS'
  | 'FORMS'
  | 'GENERAL'
  | 'ONBOARDING'
  | 'PAY_AND_TAXES'
  | 'POLICIES'
  | 'POSTERS'
  | 'SAFETY'
  | 'TRAINING';

export interface CategoryRecord {
  categoryId: StandardCategory | (string & {});
  categoryGuid: string;
  displayName: string;
  /** True for a category that the company has created. */
  customCategory?: boolean;
  /** The lists that offer the category, each with the number of its documents. */
  documentCategoryTypeInfo?: { categoryType: CategoryType; customCategoryDocumentCount: number }[];
  /** The rights that are needed to see the documents in it. */
  categorySecurityGuids?: string[] | null;
  hasAccess?: boolean;
}

/** The user as an employee of a company. */
export interface WorkerIdentity {
  /** One or several companies. */
  caid: string | string[];
  weid: string;
}

export interface PersonRecord {
  firstName?: string;
  middleName?: string;
  lastName?: string;
  photoId?: string;
  photoType?: string;
  workerType?: string;
  companyContractor?: boolean;
  companyName?: string;
  /** Missing if the person has no account. They can't be notified then. */
  userId?: string;
}

/** The part "categoryInfo" that is sent to add or change a category. */
export interface CategoryInfo {
  displayName: string;
  documentCategoryTypeInfo: { categoryType: CategoryType }[];
}

export type GroupType =
  'organizations' | 'locations' | 'positions' | 'workerTypes' | 'employmentTypes';
/** A group of employees. Its id is unique among the groups of all types. */
export interface ShareGroup {
  id: string;
  displayName?: string;
}
export interface CompanyIndividual {
  weid: string;
  name?: { familyName?: string; givenName?: string };
  employeeId?: string;
}

/** The people and groups with whom the user can share documents. */
export interface CommonShareData {
  individuals: CompanyIndividual[];
  groups: Partial<Record<GroupType, ShareGroup[]>>;
  shareAllId: string;
}

/** With whom a document is shared, and with which settings. */
export interface ShareData {
  /** The people who were chosen by name. */
  individuals: CompanyIndividual[];
  /**
   * The ids of all groups, including the one for everybody and those that the user can't choose.
   */
  sharedGroups: string[];
  onboarding: boolean;
  myDocumentsHide: boolean;
  ackDaysUntilDue?: number;
  notificationOverrides: NotificationMethod[];
  /** The number of all people whom the document reaches. */
  numberOfWorkers: number;
}

/**
 * A change to a document's sharing. Unchanged members are left out. The response is the whole
 * document.
 */
export interface ShareRequest {
  groupsAdded: string[];
  groupsRemoved: string[];
  workersAdded: string[];
  workersRemoved: string[];
}
export interface ShareUpdate extends ShareRequest {
  /** 0 removes the due date. */
  ackDaysUntilDue?: number;
  onboarding?: boolean;
  myDocumentsHide?: boolean;
  notificationOverrides?: NotificationMethod[];
}

/** A reader of a document, with their progress. */
export interface SharedIndividual {
  weid: string;
  photoId?: string;
  familyName?: string;
  givenName?: string;
  employeeId?: string;
  /** Only for upload requests: when the sent document was last changed. */
  docModifiedDate?: Instant;
  isReqPending?: boolean;
  ackDueDate?: Instant;
  ackDate?: Instant;
  /**
   * When the person was last reminded. If the response to a reminder is lost, this shows whether it
   * was sent.
   */
  remindedOn?: Instant;
  /**
   * The people who sign this reader's copy after them. Empty if nobody is chosen yet. Missing if
   * only the reader signs.
   */
  additionalSigners?: SharedIndividual[];
}
export interface SharedIndividualsRecord {
  individuals?: SharedIndividual[];
}

// Signing

/**
 * A signature on a document. POST `esign/apply/:id` returns a ticket, but signs nothing yet. POST
 * `esign/confirm/:id/:ticket` signs the document. Its `:id` is the `signedDocId`, if the ticket has
 * one. Documents with a `templateType` use `esign/confirmV2/…`, which returns one record instead of
 * a list. If the document was deleted, the status is 410.
 */
export interface SignatureRecord extends Signature {
  signerOrder: SignerOrder;
}
/** The part "metadata" that confirms a signature. */
export interface SignatureConfirmation {
  caId: string;
  weId: string;
  currentTemplateType?: string;
  signatureRecords: [SignatureRecord];
  type: 'WORKER';
  name: string;
  /** True if the document only has to be signed, with no fields to fill in. */
  eSign: boolean;
}

/**
 * Changes the second signer of a reader's copy, with POST `esign/reassign/:caid`. If the service
 * refuses, it still answers with status 200. The real status is then the `code` in `errors`.
 */
export interface SignerChange {
  parentDocId: string;
  signatureAssignment: [
    { whichSignatureOrder: SignerOrder; whichWorkerWeid: string; newWeid: string },
  ];
}
export interface SignerChangeAnswer {
  errors?: { code: string }[];
}

/**
 * The documents that an employer organization has new employees sign: first the contract, then the
 * notice.
 */
export type TemplateDocument = 'PEO_CONTRACT' | 'PEO_MPNOTICE';

// Forms

/** What the page reads from a form's file. It is sent with the file. */
interface FormFacts {
  docId?: string;
  baseName: string;
  fileExtension: string;
  classification?: string;
  isFillable: true;
  /** True if the form is sent by its reader, who has filled it in. */
  isFillingIn: boolean;
  /** True if the form needs no signature. */
  isCompleted: boolean;
  /**
   * True if the file replaces the form `docId`. If readers have already filled in that form, the
   * service stores the file as a new form with its own id.
   */
  isUpdate: boolean;
  /** The rights that are needed to see the personal data in the form. */
  securityGuids: string[];
  documentSigners: DocumentSigner[];
  /** True if the form has custom fields of the company. */
  customFieldIndicator: boolean;
}
/**
 * Stored like any other document. To change a form, it is sent with POST
 * `company/documents/update/:caid`.
 */
export interface NewForm extends Omit<NewDocument, 'ackDaysUntilDue'>, FormFacts {
  /** Empty if the form is for several companies. */
  caId?: string;
  ackDaysUntilDue?: number | string | null;
}
/**
 * A form that a reader has filled in. The service keeps one copy for each reader, however often it
 * is sent. With `isCompleted` the form is done. Otherwise the reader signs it next.
 */
export interface FilledForm
  extends Stored,
    FormFacts,
    Record<'ackDaysUntilDue' | 'startDate' | 'endDate', null> {
  type: 'WORKER';
  caId: string;
  docId: string;
}

export type CustomFieldType =
  'Boolean' | 'Date' | 'Text' | 'Dropdown' | 'Numeric' | 'Numeric (0.00)' | 'Numeric (0.0000)';
interface CustomFieldFacts {
  entityKey: string;
  name: string;
  dataType: CustomFieldType;
  defaultBooleanValue?: boolean;
  defaultNumericValue?: number;
  defaultStringValue?: string;
}
/** A field in which the company stores its own data about employees. */
export interface CustomField extends CustomFieldFacts {
  dropDownValues?: string[];
}
export interface CustomFieldCategory<Field> {
  entityKey: string;
  name: string;
  customFields?: Field[];
}
/** The response of GET `customfields/:caid`. */
export interface CustomFields {
  categories: CustomFieldCategory<CustomField>[];
}

/** A day in parts. `month` is 1 to 12. */
export interface DateRecord {
  year: number;
  month: number;
  date: number;
}
/** A custom field with a person's value. If the person has none, the default value applies. */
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
/**
 * The response of GET `customfields/:caid/:weid?docId=…&parentDocId=…`: the custom fields of a form
 * that its reader may fill in. A POST to the same address changes them.
 */
export interface PersonalCustomFields {
  categories: CustomFieldCategory<PersonalCustomField>[];
}
/** A changed custom field. Only the member for its type is set. */
export interface CustomFieldUpdate {
  entityKey: string;
  updatedBooleanValue?: boolean;
  updatedDateValue?: DateRecord | null;
  updatedNumericValue?: number | string;
  updatedTextValue?: string;
  updatedDropdownEntityKey?: string;
}
