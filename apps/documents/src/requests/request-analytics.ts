import { analytics } from '@vandrel/framework/analytics';
import { inject } from '@vandrel/framework/injector';
import { compact } from 'es-toolkit';
import {
  documentDimensions,
  exitBy,
  expiryDimensions,
  unsavedAnswerDimensions,
  unsavedPromptDimensions,
} from '../analytics';
import { CategoryService } from '../data/category-service';
import { dayIn } from '../data/days';
import type { ViewType } from '../data/documents-service';
import type { DocumentRecord, DocumentUpdate } from '../data/records';
import { documentStatusOf } from '../data/status';
import type { Expiry } from '../sharing/expiry';

const editing = 'People: Edit Request';
const colors = { imminent: 'Error Color 2', soon: 'Warning Color 0C' } as const;

/** Dimension 148 is how soon the request is due. */
const ofRequest = (view: ViewType, request: DocumentRecord) => {
  const { urgency } = documentStatusOf(request);
  return {
    ...documentDimensions(view, [request]),
    52: 'Needs Upload',
    inside: 'Needs Attention List',
    148: urgency ? colors[urgency] : 'Primary Color 6',
  };
};

const whileAnswering = (view: ViewType, request: DocumentRecord) => ({
  ...ofRequest(view, request),
  where: `${view === 'PEOPLE' ? 'People' : 'Documents'}: Add Requested Document`,
});

function changesIn(
  { reqTitle, reqMessage, reqDueDate, category }: Partial<DocumentUpdate>,
  before: DocumentRecord,
): string[] {
  const verb = (former: unknown) => (former ? 'Change' : 'Add');
  return compact([
    reqTitle !== undefined && 'Change Name',
    reqDueDate && `${verb(dayIn(before.reqDueDate))} Due Date`,
    reqMessage !== undefined && 'Add Custom Message',
    category &&
      `${verb(before.category)} Category: ${inject(CategoryService).nameOf(category) ?? 'Unknown category'}`,
  ]);
}

const inDrawer = { area: 'People', where: 'Documents: Add Request' } as const;

export const requestAnalytics = analytics(
  { category: 'Documents' },
  {
    answer: (view: ViewType, request: DocumentRecord) => ({
      ...ofRequest(view, request),
      action: 'Add Document: Initiate',
      leadsTo: 'Documents: Add Requested Document',
    }),
    /** Sent when the requested file is stored. */
    sent: (view: ViewType, request: DocumentRecord, expiry: Expiry) => [
      ...expiryDimensions(expiry).map(({ label, ...more }) => ({
        ...whileAnswering(view, request),
        ...(view !== 'PEOPLE' && more),
        action: 'Add Request: Selections',
        label,
      })),
      {
        ...whileAnswering(view, request),
        action: 'Add Request: Save',
        leadsTo: 'People: Documents',
      },
    ],
    answerAsked: (view: ViewType, request: DocumentRecord) => ({
      ...whileAnswering(view, request),
      ...unsavedPromptDimensions,
      action: 'Add Request: Dirty Prompt Displayed',
    }),
    answerSettled: (view: ViewType, request: DocumentRecord, stays: boolean) => ({
      ...whileAnswering(view, request),
      ...unsavedAnswerDimensions(stays),
      action: 'Add Request: Dirty Prompt Selection',
    }),
    answerLeft: (view: ViewType, request: DocumentRecord, cause?: string) => ({
      ...whileAnswering(view, request),
      action: `Add Request: ${exitBy(cause) === 'X' ? 'Exit' : 'Cancel'}`,
      controlText: exitBy(cause),
    }),
    edit: (request: DocumentRecord) => ({
      ...ofRequest('PEOPLE', request),
      action: 'Edit Request: Initiate',
      leadsTo: editing,
      controlText: 'Edit',
    }),
    change: (request: DocumentRecord, update: Partial<DocumentUpdate>) => [
      ...changesIn(update, request).map((label) => ({
        ...ofRequest('PEOPLE', request),
        where: editing,
        action: 'Add Request: Selections',
        label,
      })),
      { ...ofRequest('PEOPLE', request), where: editing, action: 'Edit Request: Save' },
    ],
    cancel: (view: ViewType, request: DocumentRecord) => ({
      ...ofRequest(view, request),
      action: 'Delete Request: Initiate',
    }),
    remind: (request: DocumentRecord, outcome: 'Success' | 'Fail') => ({
      ...ofRequest('PEOPLE', request),
      action: 'Send Reminder',
      outcome,
    }),
    noAccount: (request: DocumentRecord, answer: 'OK' | 'X') => ({
      ...ofRequest('PEOPLE', request),
      action: 'Send Reminder: Alert Selection',
      label: answer === 'OK' ? 'Acknowledge Alert' : 'Close Alert',
      controlText: answer,
    }),
    /** Sent for a new request, with the optional details that the user has filled in. */
    ask: (
      people: number,
      category: string,
      { hasDue, hasMessage }: { hasDue: boolean; hasMessage: boolean },
    ) => [
      ...[
        'Change Name',
        `Add Category: ${category}`,
        hasDue && 'Add Due Date',
        hasMessage && 'Add Custom Message',
      ]
        .filter((label) => label !== false)
        .map((label) => ({ ...inDrawer, action: 'Add Request: Selections', label })),
      { ...inDrawer, action: 'Add Request: Save', label: category, chosen: people },
    ],
    asked: {
      ...inDrawer,
      ...unsavedPromptDimensions,
      action: 'Add Request: Dirty Prompt Displayed',
    },
    answered: (stays: boolean) => ({
      ...inDrawer,
      ...unsavedAnswerDimensions(stays),
      action: 'Add Request: Dirty Prompt Selection',
    }),
    leave: (cause?: string) => ({
      ...inDrawer,
      action: `Add Request: ${exitBy(cause) === 'X' ? 'Exit' : 'Cancel'}`,
      leadsTo: 'People: Documents',
      controlText: exitBy(cause),
    }),
    /** Sent if the request has failed or its result is unknown. */
    failed: (text: string) => ({
      ...inDrawer,
      action: 'Add Request: Notification Displayed',
      label: 'Documents: Save Error',
      control: 'Drawer Banner',
      message: text,
    }),
  },
);

export const requestEditAnalytics = analytics(
  { category: 'Documents' },
  {
    asked: (request: DocumentRecord) => ({
      ...ofRequest('PEOPLE', request),
      ...unsavedPromptDimensions,
      action: 'Edit Request: Dirty Prompt Displayed',
      where: editing,
    }),
    answered: (request: DocumentRecord, stays: boolean) => ({
      ...ofRequest('PEOPLE', request),
      ...unsavedAnswerDimensions(stays),
      action: 'Edit Request: Dirty Prompt Selection',
      where: editing,
    }),
    leave: (request: DocumentRecord, cause?: string) => ({
      ...ofRequest('PEOPLE', request),
      action: 'Edit Request: Cancel',
      where: editing,
      controlText: exitBy(cause),
    }),
  },
);
