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

const products: Record<ViewType, string> = {
  COMPANY: 'Company Documents',
  LIBRARY: 'Company Documents',
  MY_DOCS: 'My Documents',
  PEOPLE: 'People',
};
export const viewerPlaceName = 'Document Viewer';
const peopleDrawer = 'People: Documents Drawer';

/** Returns the value that all have in common, or "Multiple". */
function common(values: readonly (string | undefined)[]): string | undefined {
  const [first, ...others] = uniq(values);
  return others.length > 0 ? 'Multiple' : first;
}

type Documents = readonly DocumentRecord[];

const categoryOf = (documents: Documents) =>
  common(
    documents.map(({ category }) => inject(CategoryService).nameOf(category) ?? 'Unknown category'),
  );
const formatOf = (documents: Documents) =>
  common(documents.map(({ fileExtension }) => fileExtension?.toUpperCase()));
const kindOf = (documents: Documents) =>
  common(documents.map((document) => (isLink(document) ? 'URL' : 'Document')));
/** The service may leave out the status of a person's own document. It is active then. */
const statusOf = (documents: Documents) =>
  `${common(documents.map(({ status = 'ACTIVE' }) => status))} Document`;
const workflowOf = (documents: Documents) =>
  common(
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
  area: products[view],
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

const exits: Record<string, string> = { cancel: 'Cancel', back: 'Back Arrow' };
export const exitBy = (cause = '') => exits[cause] ?? 'X';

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

const narrowed = (isFiltered: boolean) => `Search / Filter Present: ${isFiltered ? 'Yes' : 'No'}`;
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
const listed = (figures?: ListFigures) =>
  figures && {
    shown: `${figures.shown} Document(s)`,
    total: `${figures.unfilteredTotal} Document(s)`,
    searchPresence: narrowed(figures.isFiltered),
    previousFilters: figures.criteria,
    159: figures.chosenValueCount,
  };
const orderOf = ({ by, direction }: Sort) =>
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

export const documentsAnalytics = analytics(
  { category: 'Documents' },
  {
    search: (view: ViewType, figures: ListFigures) => ({
      action: 'Search Documents',
      area: products[view],
      where: 'Documents',
      control: 'Live Search',
      65: 'Live Search',
      ...listed(figures),
      shown: undefined,
    }),
    clearSearch: (view: ViewType) => ({
      action: 'Clear Search',
      area: products[view],
      where: 'Documents',
      searchPresence: narrowed(true),
    }),
    /** Dimension 108 is the previous order. */
    sort: (view: ViewType, sort: Sort, before: Sort, figures: ListFigures) => ({
      action: 'Sort Documents',
      label: orderOf(sort),
      area: products[view],
      where: 'Documents',
      108: orderOf(before),
      ...listed(figures),
    }),
    /** Sent when the values of one filter have changed. `chosen` is how many are selected. */
    filter: (view: ViewType, name: string, chosen: number) => ({
      action: 'Documents Filter: Selections',
      label: `Save ${filterNames[name]} Selections`,
      area: products[view],
      where: 'Documents: Filter',
      chosen,
      inside: `${filterNames[name]} List`,
      controlText: 'Apply',
    }),
    keepFilters: (view: ViewType, figures: ListFigures) => ({
      action: 'Documents Filter: Cancel',
      label: figures.criteria ? 'Keep Previous Filter' : 'No Filter Applied',
      area: products[view],
      where: 'Documents: Filter',
      leadsTo: 'Documents',
      inside: 'Main Filter Menu',
      controlText: 'Unknown',
      ...listed(figures),
    }),
    library: {
      action: 'Open Documents Library',
      label: 'Documents Library',
      area: products.COMPANY,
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
      subProduct: products[view],
      appLocation: view === 'PEOPLE' ? peopleDrawer : 'Documents',
      appLocationDetail: document.isNeedsAttn ? 'Needs Attention List' : 'Documents List',
      navDestination: isLink(document)
        ? 'External Link'
        : view === 'PEOPLE'
          ? 'People: View Document'
          : viewerPlaceName,
      componentType: figures ? 'Hyperlink' : 'Sub-Menu Item',
      listOfCounts: countOf(document),
      selectionCount: 1,
      ...(figures && {
        itemsDisplayedCount: `${figures.shown} Document(s)`,
        itemsAvailableCount: `${figures.unfilteredTotal} Document(s)`,
        searchOrFilterPresent: narrowed(figures.isFiltered),
        searchOrFilterCriteria: figures.criteria,
        filterCount: figures.chosenValueCount,
        sortOrder: figures.sort && orderOf(figures.sort),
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
      inside:
        place === viewerPlaceName
          ? documents[0]?.fileExtension === 'pdf'
            ? preview
            : 'No Preview'
          : undefined,
      searchPresence: isFiltered === undefined ? undefined : narrowed(isFiltered),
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
      searchPresence: narrowed(isFiltered),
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
        searchPresence: narrowed(isFiltered),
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
const notificationOf = (methods: readonly string[]) => ({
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
export const ofFiles = (files: readonly Picked[]) => ({
  chosen: files.length,
  fileFormat: common(formatsIn(files)),
  summary: formatCounts(files),
});
const placeOf = (view: ViewType = 'COMPANY') => ({
  area: products[view],
  where: view === 'PEOPLE' ? 'People: Add Documents' : 'Documents',
});

const chooserOf = (isForm?: boolean) =>
  isForm ? { inside: 'Set & Save Drawer', workflow: 'Custom Form' } : { workflow: 'Document' };
const statementDrawer = 'Documents: Confirm Statement Drawer';

/** Dimension 154 is the number of files per format. */
export const addingAnalytics = analytics(
  { category: 'Documents', area: products.COMPANY, where: 'Documents', 113: 'Document' },
  {
    open: (kind: 'Document' | 'URL' | 'Request', figures?: ListFigures) => ({
      ...listed(figures),
      action: `Add ${kind === 'URL' ? 'Link' : kind}: Initiate`,
      label: kind === 'URL' ? 'Add Link' : undefined,
      control: 'Add Button: Sub-Menu Item',
      leadsTo: `Documents: Add ${kind === 'URL' ? 'Link' : kind}`,
      inside: 'Header',
      113: kind,
    }),
    makeForm: (figures?: ListFigures) => ({
      ...listed(figures),
      action: 'Create Form: Initiate',
      label: 'Launch Form Creation',
      control: 'Sub-Menu Item',
      leadsTo: 'Documents: Create Form',
      controlText: 'Create form',
      workflow: 'Custom Form',
    }),
    browse: (view: ViewType | undefined, rows: number) => ({
      ...placeOf(view),
      action: 'Browse for File(s)',
      shown: rows,
      workflowStep: 'Add Document Import Step 1: Click "Browse"',
    }),
    pick: (view: ViewType | undefined, rows: number, bytes: number) => ({
      ...placeOf(view),
      action: 'Upload File(s)',
      shown: rows,
      cacheRemoteSize: megabytes(bytes),
    }),
    remove: (view: ViewType | undefined, rows: number, bytes: number) => ({
      ...placeOf(view),
      action: 'Remove Uploaded File',
      shown: rows,
      cacheRemoteSize: megabytes(bytes),
    }),
    category: (id: string, files: readonly Picked[]) => ({
      ...ofFiles(files),
      action: 'Add Document: Selections',
      label: `Assign Category: ${inject(CategoryService).nameOf(id) ?? 'Unknown category'}`,
    }),
    leave: (view: ViewType, category: string, cause?: string) => ({
      ...placeOf(view),
      action: 'Sub-navigation',
      label: cause === 'back' ? 'Go Back' : 'Exit',
      subject: inject(CategoryService).nameOf(category),
      leadsTo: view === 'PEOPLE' ? peopleDrawer : 'Documents',
      controlText: exitBy(cause),
    }),
    asked: (view: ViewType) => ({
      ...placeOf(view),
      ...unsavedPromptDimensions,
      action: 'Add Document: Dirty Prompt Displayed',
    }),
    answered: (view: ViewType, stays: boolean) => ({
      ...placeOf(view),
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
      ...notificationOf(methods),
      ...ofFiles(files),
    }),
    companies: (chosen: number, all: number, wasSearched: boolean, isForm?: boolean) => ({
      ...chooserOf(isForm),
      action: 'Add Document: Selections',
      label: 'Select Companies: Apply',
      value: chosen,
      control: 'Button',
      chosen,
      total: `${all} Companies`,
      searchPresence: narrowed(wasSearched),
      detail: chosen === 1 ? 'Single Company' : chosen === all ? 'All Companies' : 'Some Companies',
      controlText: 'Apply',
    }),
    companySearch: (all: number, isForm?: boolean) => ({
      ...chooserOf(isForm),
      action: 'Add Document: Selections',
      label: 'Select Companies: Search Companies List',
      total: `${all} Companies`,
      searchPresence: narrowed(true),
    }),
    companiesLeft: (all: number, wasSearched: boolean, isForm?: boolean) => ({
      ...chooserOf(isForm),
      action: 'Add Document: Selections',
      label: 'Select Companies: Cancel',
      control: 'Button',
      total: `${all} Companies`,
      searchPresence: narrowed(wasSearched),
      controlText: 'Cancel',
    }),
    companiesRemoved: (removed: number, before: number, isForm?: boolean) => ({
      ...chooserOf(isForm),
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
  const pending = pendingWords[actionOf(document)];
  return pending ? `${left} Pending ${pending}` : 'NA';
};
const pendingWords: Partial<Record<DocumentAction, string>> = {
  E_SIGNATURE: 'Signatures',
  FILLABLE_ESIGN: 'Signatures',
  ACKNOWLEDGE: 'Acknowledgements',
  FILLABLE_FORM: 'Custom Form Completions',
};

/**
 * The dimensions that depend on where an action was started: in the document's row, or in the
 * viewer.
 */
const fromRow = {
  Edit: { controlText: 'Edit' },
  Settings: {},
  Share: {},
  Activity: { inside: 'Sub-Menu' },
};
const fromReader = {
  Edit: {},
  Settings: {},
  Share: { inside: 'Header' },
  Activity: { inside: 'Notification' },
};

const aboutEdited = (document: DocumentRecord) => ({
  ...(document.type === 'WORKER'
    ? documentDimensions('PEOPLE', [document])
    : documentDimensions('COMPANY', [document], `Edit ${isLink(document) ? 'Link' : 'Document'}`)),
  inside: document.isNeedsAttn ? 'Needs Attention List' : 'Documents List',
});
const changes: Record<string, string> = {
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
      what: 'Edit' | 'Share' | 'Activity' | 'Settings',
      place?: string,
      left?: number,
    ) => ({
      ...documentDimensions('COMPANY', [document], place),
      action: `${what} Document: Initiate`,
      leadsTo: {
        Edit: `Documents: Edit ${isLink(document) ? 'Link' : 'Document'}`,
        Settings: 'Documents: Document Settings',
        Share: 'Documents: Share Documents',
        Activity: 'Documents: Document Activity Viewer',
      }[what],
      detail: left === undefined ? undefined : pendingOf(document, left),
      summary: what === 'Share' ? countOf(document) : undefined,
      ...(place === viewerPlaceName ? fromReader : fromRow)[what],
    }),
    openForm: (document: DocumentRecord, figures: ListFigures) => ({
      ...documentDimensions('COMPANY', [document]),
      ...listed(figures),
      action: 'Edit Form: Initiate',
      80: document.id,
      leadsTo: 'Documents: Edit Form',
      controlText: 'Edit fields',
    }),
    edit: (document: DocumentRecord, changed: readonly string[]) => [
      ...changed.map((name) => ({
        ...aboutEdited(document),
        action: 'Edit Document: Selections',
        label: changes[name] ?? name,
      })),
      {
        ...aboutEdited(document),
        action: 'Edit Document: Save',
        outcome: 'Success',
        leadsTo: 'Documents',
      },
    ],
    asked: (document: DocumentRecord) => ({
      ...aboutEdited(document),
      ...unsavedPromptDimensions,
      action: 'Edit Document: Dirty Prompt Displayed',
    }),
    answered: (document: DocumentRecord, stays: boolean) => ({
      ...aboutEdited(document),
      ...unsavedAnswerDimensions(stays),
      action: 'Edit Document: Dirty Prompt Selection',
    }),
    leave: (document: DocumentRecord, cause?: string) => ({
      ...aboutEdited(document),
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
      ...notificationOf(document.notificationOverrides ?? []),
      detail: `${actionOf(document) === 'E_SIGNATURE' ? 'E-Signature' : 'Acknowledgement'}${dueIn(document)}`,
    }),
    remindAll: (document: DocumentRecord, methods: readonly string[]) => ({
      ...documentDimensions('COMPANY', [document], 'Document Activity Viewer'),
      action: 'Notify All Workers',
      ...notificationOf(methods),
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
const counted = ({ COMPANY: company, WORKER: people }: CategoryCounts) => ({
  shown: `${company.all + people.all} Categories`,
  summary: [
    `${company.all + people.all} Total Categories ${company.own + people.own} Custom Categories`,
    `${company.all} Company Categories ${company.own} Custom Company Categories`,
    `${people.all} People Categories ${people.own} Custom People Categories`,
  ].join(' '),
});

/** Dimensions for the drawer that edits one category. It always shows two lists. */
const aboutOne = (isEdited: boolean) => ({
  where: `Category: ${isEdited ? 'Edit' : 'Add'} Custom Category`,
  shown: 2,
});

export const categoryAnalytics = analytics(
  { category: 'Documents', area: products.COMPANY, where: 'Category: Manage Drawer' },
  {
    open: (figures?: ListFigures) => ({
      ...listed(figures),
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
      ...counted(counts),
    }),
    edit: (name: string, list: string, counts: CategoryCounts) => ({
      action: 'Edit Category: Initiate',
      label: name,
      control: 'Hyperlink',
      leadsTo: 'Category: Edit Custom Category',
      inside: `${lists[list]} Category`,
      controlText: 'Edit',
      ...counted(counts),
    }),
    name: (isEdited: boolean) => ({
      ...aboutOne(isEdited),
      action: `${isEdited ? 'Edit' : 'Add'} Category: Selections`,
      label: 'Change Name',
      control: 'Text Field',
    }),
    /** `chosen` is the number of selected lists after the change. */
    tick: (list: string, isOn: boolean, isEdited: boolean, chosen: number) => ({
      ...aboutOne(isEdited),
      chosen,
      action: `${isEdited ? 'Edit' : 'Add'} Category: Selections`,
      label: `${isOn ? 'Select' : 'Deselect'} ${lists[list]} Category`,
      control: 'Checkbox',
    }),
    save: (name: string, chosen: readonly string[], isEdited: boolean) => ({
      ...aboutOne(isEdited),
      action: `${isEdited ? 'Edit' : 'Add'} Category: Save`,
      label: name,
      control: 'Button',
      chosen: chosen.length,
      leadsTo: 'Category: Manage Drawer',
      inside: `Apply Category to ${chosen.map((list) => lists[list]).join(' and ')}`,
    }),
    asked: (isEdited: boolean) => ({
      ...aboutOne(isEdited),
      ...unsavedPromptDimensions,
      action: `${isEdited ? 'Edit' : 'Add'} Category: Dirty Prompt Displayed`,
    }),
    answered: (isEdited: boolean, stays: boolean) => ({
      ...aboutOne(isEdited),
      ...unsavedAnswerDimensions(stays),
      action: `${isEdited ? 'Edit' : 'Add'} Category: Dirty Prompt Selection`,
    }),
    /** `name` is missing for a new category. */
    cancel: (name?: string, cause?: string) => ({
      ...aboutOne(name !== undefined),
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
