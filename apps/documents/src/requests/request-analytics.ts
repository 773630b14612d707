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
const requestDimensions = (view: ViewType, request: DocumentRecord) => {
  const { urgency } = documentStatusOf(request);
  return {
    ...documentDimensions(view, [request]),
    52: 'Needs Upload',
    inside: 'Needs Attention List',
    148: urgency ? colors[urgency] : 'Primary Color 6',
  };
};

const answerDimensions = (view: ViewType, request: DocumentRecord) => ({
  ...requestDimensions(view, request),
  where: `${view === 'PEOPLE' ? 'People' : 'Documents'}: Add Requested Document`,
});

function changeLabelsOf(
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

const newRequestDimensions = { area: 'People', where: 'Documents: Add Request' } as const;

export const requestAnalytics = analytics(
  { category: 'Documents' },
  {
    answer: (view: ViewType, request: DocumentRecord) => ({
      ...requestDimensions(view, request),
      action: 'Add Document: Initiate',
      leadsTo: 'Documents: Add Requested Document',
    }),
    /** Sent when the requested file is stored. */
    sent: (view: ViewType, request: DocumentRecord, expiry: Expiry) => [
      ...expiryDimensions(expiry).map(({ label, ...more }) => ({
        ...answerDimensions(view, request),
        ...(view !== 'PEOPLE' && more),
        action: 'Add Request: Selections',
        label,
      })),
      {
        ...answerDimensions(view, request),
        action: 'Add Request: Save',
        leadsTo: 'People: Documents',
      },
    ],
    answerAsked: (view: ViewType, request: DocumentRecord) => ({
      ...answerDimensions(view, request),
      ...unsavedPromptDimensions,
      action: 'Add Request: Dirty Prompt Displayed',
    }),
    answerSettled: (view: ViewType, request: DocumentRecord, stays: boolean) => ({
      ...answerDimensions(view, request),
      ...unsavedAnswerDimensions(stays),
      action: 'Add Request: Dirty Prompt Selection',
    }),
    answerLeft: (view: ViewType, request: DocumentRecord, cause?: string) => ({
      ...answerDimensions(view, request),
      action: `Add Request: ${exitBy(cause) === 'X' ? 'Exit' : 'Cancel'}`,
      controlText: exitBy(cause),
    }),
    edit: (request: DocumentRecord) => ({
      ...requestDimensions('PEOPLE', request),
      action: 'Edit Request: Initiate',
      leadsTo: editing,
      controlText: 'Edit',
    }),
    change: (request: DocumentRecord, update: Partial<DocumentUpdate>) => [
      ...changeLabelsOf(update, request).map((label) => ({
        ...requestDimensions('PEOPLE', request),
        where: editing,
        action: 'Add Request: Selections',
        label,
      })),
      { ...requestDimensions('PEOPLE', request), where: editing, action: 'Edit Request: Save' },
    ],
    cancel: (view: ViewType, request: DocumentRecord) => ({
      ...requestDimensions(view, request),
      action: 'Delete Request: Initiate',
    }),
    remind: (request: DocumentRecord, outcome: 'Success' | 'Fail') => ({
      ...requestDimensions('PEOPLE', request),
      action: 'Send Reminder',
      outcome,
    }),
    noAccount: (request: DocumentRecord, answer: 'OK' | 'X') => ({
      ...requestDimensions('PEOPLE', request),
      action: 'Send Reminder: Alert Selection',
      label: answer === 'OK' ? 'Acknowledge Alert' : 'Close Alert',
      controlText: answer,
    }),
    /** Sent for a new request, with the optional details that the user has filled in. */
    ask: (
      peopleCount: number,
      categoryName: string,
      { hasDue, hasMessage }: { hasDue: boolean; hasMessage: boolean },
    ) => {
      const labels = compact([
        'Change Name',
        `Add Category: ${categoryName}`,
        hasDue && 'Add Due Date',
        hasMessage && 'Add Custom Message',
      ]);
      return [
        ...labels.map((label) => ({
          ...newRequestDimensions,
          action: 'Add Request: Selections',
          label,
        })),
        {
          ...newRequestDimensions,
          action: 'Add Request: Save',
          label: categoryName,
          chosen: peopleCount,
        },
      ];
    },
    asked: {
      ...newRequestDimensions,
      ...unsavedPromptDimensions,
      action: 'Add Request: Dirty Prompt Displayed',
    },
    answered: (stays: boolean) => ({
      ...newRequestDimensions,
      ...unsavedAnswerDimensions(stays),
      action: 'Add Request: Dirty Prompt Selection',
    }),
    leave: (cause?: string) => ({
      ...newRequestDimensions,
      action: `Add Request: ${exitBy(cause) === 'X' ? 'Exit' : 'Cancel'}`,
      leadsTo: 'People: Documents',
      controlText: exitBy(cause),
    }),
    /** Sent if the request has failed or its result is unknown. */
    failed: (text: string) => ({
      ...newRequestDimensions,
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
      ...requestDimensions('PEOPLE', request),
      ...unsavedPromptDimensions,
      action: 'Edit Request: Dirty Prompt Displayed',
      where: editing,
    }),
    answered: (request: DocumentRecord, stays: boolean) => ({
      ...requestDimensions('PEOPLE', request),
      ...unsavedAnswerDimensions(stays),
      action: 'Edit Request: Dirty Prompt Selection',
      where: editing,
    }),
    leave: (request: DocumentRecord, cause?: string) => ({
      ...requestDimensions('PEOPLE', request),
      action: 'Edit Request: Cancel',
      where: editing,
      controlText: exitBy(cause),
    }),
  },
);
