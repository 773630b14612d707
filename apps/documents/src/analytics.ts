import { type Day, daysBetween, today } from '@vandrel/core/day';
import { analytics, leaveAnswerDimensions } from '@vandrel/framework/analytics';
import { inject } from '@vandrel/framework/injector';
import type { Sort } from '@vandrel/framework/list';
import { countBy, partition, sortBy, uniq } from 'es-toolkit';
import { isLink } from './actions/links';
import { actionOf } from './data/asked-action';
import { CategoryService } from './data/category-service';
import type { ViewType } from './data/documents-service';
import type { ListFigures } from './data/list-figures';
import type { DocumentAction, DocumentRecord } from './data/records';
import type { Expiry, ExpiryReminder } from './sharing/expiry';

const productNames: Record<ViewType, string> = {
  COMPANY: 'Company Documents',
  LIBRARY: 'Company Documents',
  MY_DOCS: 'My Documents',
  PEOPLE: 'People',
};
export const viewerPlaceName = 'Document Viewer';
const peopleDrawer = 'People: Documents Drawer';

/** Returns the value that all have in common, or "Multiple". */
function commonValueOf(values: readonly (string | undefined)[]): string | undefined {
  const [first, ...others] = uniq(values);
  return others.length > 0 ? 'Multiple' : first;
}

type Documents = readonly DocumentRecord[];

const categoryOf = (documents: Documents) =>
  commonValueOf(
    documents.map(({ category }) => inject(CategoryService).nameOf(category) ?? 'Unknown category'),
  );
const formatOf = (documents: Documents) =>
  commonValueOf(documents.map(({ fileExtension }) => fileExtension?.toUpperCase()));
const kindOf = (documents: Documents) =>
  commonValueOf(documents.map((document) => (isLink(document) ? 'URL' : 'Document')));
/** The service may leave out the status of a person's own document. It is active then. */
const statusOf = (documents: Documents) =>
  `${commonValueOf(documents.map(({ status = 'ACTIVE' }) => status))} Document`;
const workflowOf = (documents: Documents) =>
  commonValueOf(
    documents.map((document) =>
      actionOf(document).startsWith('FILLABLE') ? 'Custom Form' : 'Document',
    ),
  );

/** The dimensions that describe documents. Dimension 74 is the file format, 75 the category. */
export const documentDimensions = (
  view: ViewType,
  documents: Documents,
  place = view === 'PEOPLE' ? peopleDrawer : 'Documents',
) => ({
  label: categoryOf(documents),
  area: productNames[view],
  where: place,
  control: place === viewerPlaceName ? 'Button' : 'Sub-Menu Item',
  chosen: documents.length,
  fileFormat: formatOf(documents),
  subject: categoryOf(documents),
  113: kindOf(documents),
  status: statusOf(documents),
  workflow: workflowOf(documents),
});

/** Dimensions for the question about unsaved changes, when it is shown and when it is answered. */
export const unsavedPromptDimensions = {
  label: 'Dirty Prompt Displayed',
  message: 'Unsaved Changes',
};
export const unsavedAnswerDimensions = (stays: boolean) => ({
  ...leaveAnswerDimensions(stays),
  message: unsavedPromptDimensions.message,
});

const exitNames: Record<string, string> = { cancel: 'Cancel', back: 'Back Arrow' };
export const exitBy = (cause = '') => exitNames[cause] ?? 'X';

const reminders: Record<ExpiryReminder, string> = {
  never: 'Do Not Remind Me',
  '1week': 'Remind Me 1 week before',
  '2weeks': 'Remind Me 2 weeks before',
  '1month': 'Remind Me 1 month before',
  '6months': 'Remind Me 6 months before',
  day: 'Remind Me on Date Custom',
};
/** Dimension 127 is the time of the reminder. */
export const expiryDimensions = ({
  day,
  reminder,
}: Expiry): { label: string; detail?: string }[] =>
  day
    ? [
        { label: 'Add Expiration Date' },
        { label: 'Add Expiration Date Reminder', detail: reminders[reminder] },
      ]
    : [];

const searchPresent = 'Search / Filter Present: Yes';
const searchPresenceOf = (isFiltered: boolean) =>
  isFiltered ? searchPresent : 'Search / Filter Present: No';
const countOf = (document: DocumentRecord) => `1 ${isLink(document) ? 'Link' : 'Document'}(s)`;
/** Dimension 154 is the number of files and of links. */
const countsOf = (documents: Documents) => {
  const [links, files] = partition(documents, isLink);
  return { summary: `${files.length} Document(s) ${links.length} Link(s)` };
};
/**
 * Dimensions that describe a list: how many documents are shown, how many there are, and which
 * filters are set.
 */
const listDimensions = (figures?: ListFigures) =>
  figures && {
    shown: `${figures.shown} Document(s)`,
    total: `${figures.unfilteredTotal} Document(s)`,
    searchPresence: searchPresenceOf(figures.isFiltered),
    previousFilters: figures.criteria,
    159: figures.chosenValueCount,
  };
const sortOrderOf = ({ by, direction }: Sort) =>
  `${by.includes('Name') ? 'Name' : by}: ${direction === 'asc' ? 'Ascending' : 'Descending'}`;
const filterNames: Record<string, string> = {
  category: 'Category',
  fileType: 'File Type',
  fileExtension: 'File Type',
  status: 'Status',
  action: 'Action',
  onboarding: 'Onboarding',
};

const daysLeft = (due?: Day) => (due ? `${daysBetween(today(), due)} Days Left` : 'N/A');
const preview = 'File Preview';
const previewPresenceOf = (document?: DocumentRecord) =>
  document?.fileExtension === 'pdf' ? preview : 'No Preview';

function viewDestinationOf(view: ViewType, document: DocumentRecord): string {
  if (isLink(document)) return 'External Link';
  return view === 'PEOPLE' ? 'People: View Document' : viewerPlaceName;
}
function companyChoiceOf(chosenCount: number, allCount: number): string {
  if (chosenCount === 1) return 'Single Company';
  return chosenCount === allCount ? 'All Companies' : 'Some Companies';
}

export const documentsAnalytics = analytics(
  { category: 'Documents' },
  {
    search: (view: ViewType, figures: ListFigures) => ({
      action: 'Search Documents',
      area: productNames[view],
      where: 'Documents',
      control: 'Live Search',
      65: 'Live Search',
      ...listDimensions(figures),
      shown: undefined,
    }),
    clearSearch: (view: ViewType) => ({
      action: 'Clear Search',
      area: productNames[view],
      where: 'Documents',
      searchPresence: searchPresent,
    }),
    /** Dimension 108 is the previous order. */
    sort: (view: ViewType, sort: Sort, before: Sort, figures: ListFigures) => ({
      action: 'Sort Documents',
      label: sortOrderOf(sort),
      area: productNames[view],
      where: 'Documents',
      108: sortOrderOf(before),
      ...listDimensions(figures),
    }),
    /** Sent when the values of one filter have changed. `chosen` is how many are selected. */
    filter: (view: ViewType, name: string, chosen: number) => ({
      action: 'Documents Filter: Selections',
      label: `Save ${filterNames[name]} Selections`,
      area: productNames[view],
      where: 'Documents: Filter',
      chosen,
      inside: `${filterNames[name]} List`,
      controlText: 'Apply',
    }),
    keepFilters: (view: ViewType, figures: ListFigures) => ({
      action: 'Documents Filter: Cancel',
      label: figures.criteria ? 'Keep Previous Filter' : 'No Filter Applied',
      area: productNames[view],
      where: 'Documents: Filter',
      leadsTo: 'Documents',
      inside: 'Main Filter Menu',
      controlText: 'Unknown',
      ...listDimensions(figures),
    }),
    library: {
      action: 'Open Documents Library',
      label: 'Documents Library',
      area: productNames.COMPANY,
      where: 'Documents',
      control: 'Hyperlink',
      leadsTo: 'Documents: Documents Library',
      inside: 'Stage',
      controlText: 'Document library',
    },
    options: (view: ViewType, document: DocumentRecord) => ({
      ...documentDimensions(view, [document]),
      action: 'Open Document Options',
      control: 'Hamburger Menu',
    }),
    /** `heap` sends the event to a second analytics tool, which uses names instead of numbers. */
    view: (view: ViewType, document: DocumentRecord, figures?: ListFigures) => ({
      action: document.classification === 'I9' ? 'View Form I-9' : 'View Document',
      label: categoryOf([document]),
      heap: true,
      type: 'event',
      subProduct: productNames[view],
      appLocation: view === 'PEOPLE' ? peopleDrawer : 'Documents',
      appLocationDetail: document.isNeedsAttn ? 'Needs Attention List' : 'Documents List',
      navDestination: viewDestinationOf(view, document),
      componentType: figures ? 'Hyperlink' : 'Sub-Menu Item',
      listOfCounts: countOf(document),
      selectionCount: 1,
      ...(figures && {
        itemsDisplayedCount: `${figures.shown} Document(s)`,
        itemsAvailableCount: `${figures.unfilteredTotal} Document(s)`,
        searchOrFilterPresent: searchPresenceOf(figures.isFiltered),
        searchOrFilterCriteria: figures.criteria,
        filterCount: figures.chosenValueCount,
        sortOrder: figures.sort && sortOrderOf(figures.sort),
      }),
      reportType: kindOf([document]),
      objectStatus: statusOf([document]),
      unnumbered: { fileFormat: formatOf([document]), workflow: workflowOf([document]) },
      gaId: document.classification === 'I9' ? 'DOC:0458.2:20220116' : undefined,
    }),
    /** Sent when a user opens a form from the list of documents that need attention. */
    fillIn: (document: DocumentRecord, due?: Day) => ({
      ...documentDimensions('MY_DOCS', [document]),
      action: 'Fill Out Form: Initiate',
      control: 'Button',
      52: 'Form Completion Needed',
      80: document.id,
      leadsTo: 'Documents: Fill Out Form',
      inside: 'Needs Attention List',
      timeSpan: daysLeft(due),
    }),
    download: (
      view: ViewType,
      documents: Documents,
      { place, isFiltered }: { place?: string; isFiltered?: boolean },
    ) => ({
      action: 'Download Document',
      ...documentDimensions(view, documents, place),
      inside: place === viewerPlaceName ? previewPresenceOf(documents[0]) : undefined,
      searchPresence: isFiltered === undefined ? undefined : searchPresenceOf(isFiltered),
    }),
    deletion: (
      view: ViewType,
      documents: Documents,
      step: 'Initiate' | 'Confirm' | 'Cancel',
      isFiltered: boolean,
    ) => ({
      action: `Delete Document: ${step}`,
      ...documentDimensions(view, documents),
      ...(documents.length > 1 && step !== 'Cancel' && countsOf(documents)),
      searchPresence: searchPresenceOf(isFiltered),
    }),
    move: (
      view: ViewType,
      documents: Documents,
      step: 'Initiate' | 'Save' | 'Cancel',
      isFiltered: boolean,
      outcome?: 'Success' | 'Fail',
    ) => {
      const record = {
        outcome,
        ...documentDimensions(view, documents),
        searchPresence: searchPresenceOf(isFiltered),
      };
      const choice = { ...record, action: 'Edit Document: Selections', label: 'Change Category' };
      return [
        { ...record, action: `Edit Document: ${step}` },
        ...(step === 'Save' ? [choice] : []),
      ];
    },
    turn: (
      view: ViewType,
      document: DocumentRecord,
      page: number,
      former: number,
      pages: number,
    ) => ({
      ...documentDimensions(view, [document], viewerPlaceName),
      action: page > former ? 'Next Page' : 'Previous Page',
      label: `Page ${page} of ${pages}`,
      inside: preview,
    }),
    zoom: (view: ViewType, document: DocumentRecord, zoom: number, former: number) => ({
      ...documentDimensions(view, [document], viewerPlaceName),
      action: zoom > former ? 'Zoom In' : 'Zoom Out',
      label: `${zoom}%`,
      inside: preview,
    }),
    acknowledge: (view: ViewType, document: DocumentRecord, due?: Day) => ({
      ...documentDimensions(view, [document], viewerPlaceName),
      action: 'Acknowledge Document: Initiate',
      label: undefined,
      52: 'Needs Acknowledgement',
      timeSpan: daysLeft(due),
      leadsTo: `${viewerPlaceName}: Acknowledge Window`,
    }),
    sign: (view: ViewType, document: DocumentRecord, due?: Day) => ({
      ...documentDimensions(view, [document], viewerPlaceName),
      action: 'Sign Document: Initiate',
      label: undefined,
      52: 'Needs Signature',
      timeSpan: daysLeft(due),
      leadsTo: `${viewerPlaceName}: Signature Window`,
    }),
    signatureReport: (document: DocumentRecord) => ({
      ...documentDimensions('PEOPLE', [document]),
      action: 'Get Signature Report',
      label: 'Signature Report',
    }),
  },
);

/** Dimension 98 is the number of chosen notification methods, 199 their names. */
const notificationDimensions = (methods: readonly string[]) => ({
  label:
    methods.length > 0
      ? 'Override Notification Preferences'
      : 'Use Worker Notification Preferences',
  ...(methods.length > 0 && {
    98: `${methods.length} Notification Methods`,
    total: '4 Notification Methods',
    selection: methods.map((method) => method.charAt(0).toUpperCase() + method.slice(1)).join(', '),
  }),
});

interface Picked {
  extension: string;
}
const megabytes = (bytes: number) => bytes / 1024 / 1024;
const formatsIn = (files: readonly Picked[]) =>
  files.map(({ extension }) => extension.toUpperCase());
/** Returns the number of files per format, such as "1 DOCX, 2 PDF". */
const formatCounts = (files: readonly Picked[]) =>
  sortBy(Object.entries(countBy(formatsIn(files), String)), [0])
    .map(([format, count]) => `${count} ${format}`)
    .join(', ');
export const fileDimensions = (files: readonly Picked[]) => ({
  chosen: files.length,
  fileFormat: commonValueOf(formatsIn(files)),
  summary: formatCounts(files),
});
const placeDimensions = (view: ViewType = 'COMPANY') => ({
  area: productNames[view],
  where: view === 'PEOPLE' ? 'People: Add Documents' : 'Documents',
});

const companyChooserDimensions = (isForm?: boolean) =>
  isForm ? { inside: 'Set & Save Drawer', workflow: 'Custom Form' } : { workflow: 'Document' };
const statementDrawer = 'Documents: Confirm Statement Drawer';

/** Dimension 154 is the number of files per format. */
export const addingAnalytics = analytics(
  { category: 'Documents', area: productNames.COMPANY, where: 'Documents', 113: 'Document' },
  {
    open: (kind: 'Document' | 'URL' | 'Request', figures?: ListFigures) => ({
      ...listDimensions(figures),
      action: `Add ${kind === 'URL' ? 'Link' : kind}: Initiate`,
      label: kind === 'URL' ? 'Add Link' : undefined,
      control: 'Add Button: Sub-Menu Item',
      leadsTo: `Documents: Add ${kind === 'URL' ? 'Link' : kind}`,
      inside: 'Header',
      113: kind,
    }),
    makeForm: (figures?: ListFigures) => ({
      ...listDimensions(figures),
      action: 'Create Form: Initiate',
      label: 'Launch Form Creation',
      control: 'Sub-Menu Item',
      leadsTo: 'Documents: Create Form',
      controlText: 'Create form',
      workflow: 'Custom Form',
    }),
    browse: (view: ViewType | undefined, rows: number) => ({
      ...placeDimensions(view),
      action: 'Browse for File(s)',
      shown: rows,
      workflowStep: 'Add Document Import Step 1: Click "Browse"',
    }),
    pick: (view: ViewType | undefined, rows: number, bytes: number) => ({
      ...placeDimensions(view),
      action: 'Upload File(s)',
      shown: rows,
      cacheRemoteSize: megabytes(bytes),
    }),
    remove: (view: ViewType | undefined, rows: number, bytes: number) => ({
      ...placeDimensions(view),
      action: 'Remove Uploaded File',
      shown: rows,
      cacheRemoteSize: megabytes(bytes),
    }),
    category: (id: string, files: readonly Picked[]) => ({
      ...fileDimensions(files),
      action: 'Add Document: Selections',
      label: `Assign Category: ${inject(CategoryService).nameOf(id) ?? 'Unknown category'}`,
    }),
    leave: (view: ViewType, category: string, cause?: string) => ({
      ...placeDimensions(view),
      action: 'Sub-navigation',
      label: cause === 'back' ? 'Go Back' : 'Exit',
      subject: inject(CategoryService).nameOf(category),
      leadsTo: view === 'PEOPLE' ? peopleDrawer : 'Documents',
      controlText: exitBy(cause),
    }),
    asked: (view: ViewType) => ({
      ...placeDimensions(view),
      ...unsavedPromptDimensions,
      action: 'Add Document: Dirty Prompt Displayed',
    }),
    answered: (view: ViewType, stays: boolean) => ({
      ...placeDimensions(view),
      ...unsavedAnswerDimensions(stays),
      action: 'Add Document: Dirty Prompt Selection',
    }),
    /** "Keep" means that the user kept the standard wording. */
    statement: (
      asks: 'E_SIGNATURE' | 'ACKNOWLEDGE',
      step: 'Display' | 'Initiate' | 'Cancel' | 'Keep' | 'Save',
      cause?: string,
    ) => ({
      action: `Edit Statement: ${step}`,
      ...(step === 'Display'
        ? { where: 'Documents: Add Documents', leadsTo: statementDrawer }
        : { where: statementDrawer }),
      ...((step === 'Keep' || step === 'Save') && { control: 'Button', controlText: 'Add' }),
      ...(step === 'Cancel' && { control: exitBy(cause) }),
      inside: `${asks === 'E_SIGNATURE' ? 'E-Signature' : 'Acknowledge'} Statement`,
    }),
    notification: (methods: readonly string[], files: readonly Picked[]) => ({
      action: 'Add Document: Selections',
      ...notificationDimensions(methods),
      ...fileDimensions(files),
    }),
    companies: (chosen: number, all: number, wasSearched: boolean, isForm?: boolean) => ({
      ...companyChooserDimensions(isForm),
      action: 'Add Document: Selections',
      label: 'Select Companies: Apply',
      value: chosen,
      control: 'Button',
      chosen,
      total: `${all} Companies`,
      searchPresence: searchPresenceOf(wasSearched),
      detail: companyChoiceOf(chosen, all),
      controlText: 'Apply',
    }),
    companySearch: (all: number, isForm?: boolean) => ({
      ...companyChooserDimensions(isForm),
      action: 'Add Document: Selections',
      label: 'Select Companies: Search Companies List',
      total: `${all} Companies`,
      searchPresence: searchPresent,
    }),
    companiesLeft: (all: number, wasSearched: boolean, isForm?: boolean) => ({
      ...companyChooserDimensions(isForm),
      action: 'Add Document: Selections',
      label: 'Select Companies: Cancel',
      control: 'Button',
      total: `${all} Companies`,
      searchPresence: searchPresenceOf(wasSearched),
      controlText: 'Cancel',
    }),
    companiesRemoved: (removed: number, before: number, isForm?: boolean) => ({
      ...companyChooserDimensions(isForm),
      action: 'Add Document: Selections',
      label: 'Remove Company',
      control: 'Pill',
      chosen: removed,
      shown: `${before} Companies`,
      controlText: 'X',
    }),
  },
);

const dueIn = ({ ackDaysUntilDue: days }: DocumentRecord) =>
  days ? `: Due in ${days} Days` : ': Due Date Not Required';
/** Returns how many readers still have to act, such as "3 Pending Signatures". */
const pendingOf = (document: DocumentRecord, left: number) => {
  const pending = pendingNouns[actionOf(document)];
  return pending ? `${left} Pending ${pending}` : 'NA';
};
const pendingNouns: Partial<Record<DocumentAction, string>> = {
  E_SIGNATURE: 'Signatures',
  FILLABLE_ESIGN: 'Signatures',
  ACKNOWLEDGE: 'Acknowledgements',
  FILLABLE_FORM: 'Custom Form Completions',
};

/**
 * The dimensions that depend on where an action was started: in the document's row, or in the
 * viewer.
 */
const rowDimensions = {
  Edit: { controlText: 'Edit' },
  Settings: {},
  Share: {},
  Activity: { inside: 'Sub-Menu' },
};
const viewerDimensions = {
  Edit: {},
  Settings: {},
  Share: { inside: 'Header' },
  Activity: { inside: 'Notification' },
};

const editedDocumentDimensions = (document: DocumentRecord) => ({
  ...(document.type === 'WORKER'
    ? documentDimensions('PEOPLE', [document])
    : documentDimensions('COMPANY', [document], `Edit ${isLink(document) ? 'Link' : 'Document'}`)),
  inside: document.isNeedsAttn ? 'Needs Attention List' : 'Documents List',
});
const changeLabels: Record<string, string> = {
  name: 'Change Name',
  webLink: 'Change Address',
  category: 'Change Category',
  startDate: 'Change Start Date',
  endDate: 'Change End Date',
  workerVisible: 'Change Visibility',
  workerVisibleDate: 'Change View Date',
  expirationDate: 'Change Expiration Date',
  expirationReminderDays: 'Change Expiration Date Reminder',
};

export const editingAnalytics = analytics(
  { category: 'Documents' },
  {
    /** Sent when a drawer is opened from the document's row or from the viewer. */
    open: (
      document: DocumentRecord,
      drawer: 'Edit' | 'Share' | 'Activity' | 'Settings',
      { place, waitingCount }: { place?: string; waitingCount?: number },
    ) => ({
      ...documentDimensions('COMPANY', [document], place),
      action: `${drawer} Document: Initiate`,
      leadsTo: {
        Edit: `Documents: Edit ${isLink(document) ? 'Link' : 'Document'}`,
        Settings: 'Documents: Document Settings',
        Share: 'Documents: Share Documents',
        Activity: 'Documents: Document Activity Viewer',
      }[drawer],
      detail: waitingCount === undefined ? undefined : pendingOf(document, waitingCount),
      summary: drawer === 'Share' ? countOf(document) : undefined,
      ...(place === viewerPlaceName ? viewerDimensions : rowDimensions)[drawer],
    }),
    openForm: (document: DocumentRecord, figures: ListFigures) => ({
      ...documentDimensions('COMPANY', [document]),
      ...listDimensions(figures),
      action: 'Edit Form: Initiate',
      80: document.id,
      leadsTo: 'Documents: Edit Form',
      controlText: 'Edit fields',
    }),
    edit: (document: DocumentRecord, changed: readonly string[]) => [
      ...changed.map((name) => ({
        ...editedDocumentDimensions(document),
        action: 'Edit Document: Selections',
        label: changeLabels[name] ?? name,
      })),
      {
        ...editedDocumentDimensions(document),
        action: 'Edit Document: Save',
        outcome: 'Success',
        leadsTo: 'Documents',
      },
    ],
    asked: (document: DocumentRecord) => ({
      ...editedDocumentDimensions(document),
      ...unsavedPromptDimensions,
      action: 'Edit Document: Dirty Prompt Displayed',
    }),
    answered: (document: DocumentRecord, stays: boolean) => ({
      ...editedDocumentDimensions(document),
      ...unsavedAnswerDimensions(stays),
      action: 'Edit Document: Dirty Prompt Selection',
    }),
    leave: (document: DocumentRecord, cause?: string) => ({
      ...editedDocumentDimensions(document),
      ...(cause === 'cancel'
        ? { action: 'Sub-navigation', label: 'Cancel' }
        : { action: 'Edit Document: Cancel' }),
      control: 'Button',
      leadsTo: 'Documents',
      controlText: exitBy(cause),
    }),
    share: (document: DocumentRecord) => ({
      ...documentDimensions('COMPANY', [document], 'Share Documents'),
      action: 'Share Document: Selections',
      ...notificationDimensions(document.notificationOverrides ?? []),
      detail: `${actionOf(document) === 'E_SIGNATURE' ? 'E-Signature' : 'Acknowledgement'}${dueIn(document)}`,
    }),
    remindAll: (document: DocumentRecord, methods: readonly string[]) => ({
      ...documentDimensions('COMPANY', [document], 'Document Activity Viewer'),
      action: 'Notify All Workers',
      ...notificationDimensions(methods),
    }),
    /** Dimension 127 is the number of readers who still have to act. */
    progress: (document: DocumentRecord, header: string, text: string, left: number) => ({
      ...documentDimensions('COMPANY', [document], viewerPlaceName),
      action: 'Notification Displayed',
      label: header,
      message: text,
      detail: pendingOf(document, left),
    }),
  },
);

const lists: Record<string, string> = { COMPANY: 'Company', WORKER: 'People' };

/** For each list, the number of all categories and of the company's own. */
export type CategoryCounts = Record<'COMPANY' | 'WORKER', { all: number; own: number }>;
const categoryCountDimensions = ({ COMPANY: company, WORKER: people }: CategoryCounts) => ({
  shown: `${company.all + people.all} Categories`,
  summary: [
    `${company.all + people.all} Total Categories ${company.own + people.own} Custom Categories`,
    `${company.all} Company Categories ${company.own} Custom Company Categories`,
    `${people.all} People Categories ${people.own} Custom People Categories`,
  ].join(' '),
});

/** Dimensions for the drawer that edits one category. It always shows two lists. */
const categoryDrawerDimensions = (isEdited: boolean) => ({
  where: `Category: ${isEdited ? 'Edit' : 'Add'} Custom Category`,
  shown: 2,
});

export const categoryAnalytics = analytics(
  { category: 'Documents', area: productNames.COMPANY, where: 'Category: Manage Drawer' },
  {
    open: (figures?: ListFigures) => ({
      ...listDimensions(figures),
      action: 'View Custom Categories',
      label: 'Open Drawer',
      where: 'Category',
      control: 'Button',
      leadsTo: 'Category: Manage Drawer',
      inside: 'More Options',
    }),
    add: (counts: CategoryCounts) => ({
      action: 'Add Category: Initiate',
      control: 'Button',
      leadsTo: 'Category: Add Custom Category',
      controlText: 'Add New',
      ...categoryCountDimensions(counts),
    }),
    edit: (name: string, list: string, counts: CategoryCounts) => ({
      action: 'Edit Category: Initiate',
      label: name,
      control: 'Hyperlink',
      leadsTo: 'Category: Edit Custom Category',
      inside: `${lists[list]} Category`,
      controlText: 'Edit',
      ...categoryCountDimensions(counts),
    }),
    name: (isEdited: boolean) => ({
      ...categoryDrawerDimensions(isEdited),
      action: `${isEdited ? 'Edit' : 'Add'} Category: Selections`,
      label: 'Change Name',
      control: 'Text Field',
    }),
    /** `chosen` is the number of selected lists after the change. */
    tick: (list: string, isOn: boolean, isEdited: boolean, chosen: number) => ({
      ...categoryDrawerDimensions(isEdited),
      chosen,
      action: `${isEdited ? 'Edit' : 'Add'} Category: Selections`,
      label: `${isOn ? 'Select' : 'Deselect'} ${lists[list]} Category`,
      control: 'Checkbox',
    }),
    save: (name: string, chosen: readonly string[], isEdited: boolean) => ({
      ...categoryDrawerDimensions(isEdited),
      action: `${isEdited ? 'Edit' : 'Add'} Category: Save`,
      label: name,
      control: 'Button',
      chosen: chosen.length,
      leadsTo: 'Category: Manage Drawer',
      inside: `Apply Category to ${chosen.map((list) => lists[list]).join(' and ')}`,
    }),
    asked: (isEdited: boolean) => ({
      ...categoryDrawerDimensions(isEdited),
      ...unsavedPromptDimensions,
      action: `${isEdited ? 'Edit' : 'Add'} Category: Dirty Prompt Displayed`,
    }),
    answered: (isEdited: boolean, stays: boolean) => ({
      ...categoryDrawerDimensions(isEdited),
      ...unsavedAnswerDimensions(stays),
      action: `${isEdited ? 'Edit' : 'Add'} Category: Dirty Prompt Selection`,
    }),
    /** `name` is missing for a new category. */
    cancel: (name?: string, cause?: string) => ({
      ...categoryDrawerDimensions(name !== undefined),
      action: `${name === undefined ? 'Add' : 'Edit'} Category: Cancel`,
      label: name,
      control: 'Button',
      leadsTo: 'Category: Manage Drawer',
      inside: 'Manage Drawer',
      controlText: exitBy(cause),
    }),
    leave: { action: 'Sub-Navigation', label: 'Exit', control: 'X', leadsTo: 'Documents' },
  },
);
