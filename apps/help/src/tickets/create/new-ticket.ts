import { base64In, dataUrlOf } from '@vandrel/core/base64';
import type { DialogProps } from '@vandrel/framework/dialogs';
import { EditForm } from '@vandrel/framework/edit-form';
import { objection, type RemoteOperationError, ValidationError } from '@vandrel/framework/errors';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { IdempotentSave } from '@vandrel/framework/idempotent-save';
import { markAsPartlySaved } from '@vandrel/framework/known-record';
import { VandrelMessage } from '@vandrel/framework/messages';
import { checkFiles, faultMessagesOf, uploadFault } from '@vandrel/framework/upload';
import {
  largestTicketMb,
  type NewTicket,
  type Ticket,
  type TicketEmployee,
} from '../../records/tickets';
import type { Key } from '../texts/en';
import { ticketService } from '../ticket-service';
import { ticketCategories } from './category-registry';

export interface NewTicketData {
  company: ClientSelectionItem;
  defaultCategory?: string;
  /**
   * True if the user came from the reports. The dialog can then be closed while the ticket is being
   * sent.
   */
  fromReportingApp: boolean;
}

/**
 * The fields of all categories. What the user has typed stays when they choose another category.
 */
export interface TicketDraft {
  ticketCategory: string;
  title: string;
  additionalDetails: string;
  files: readonly File[];
  employees: readonly TicketEmployee[];
  year: string;
  deliveryMethod: NonNullable<NewTicket['deliveryMethod']>;
  address: string;
}

export interface TicketFormProps {
  edit: EditForm<TicketDraft>;
  company: ClientSelectionItem;
  testIdPrefix: string;
}

export function newTicket({
  data: { company, defaultCategory = '' },
  hide,
}: DialogProps<NewTicketData>) {
  const { caid } = company;
  const ticketOf = (draft: TicketDraft) => ({
    caid,
    type: draft.ticketCategory as NewTicket['type'],
    additionalDetails: draft.additionalDetails.trim(),
    ...ticketCategories.getCategory(draft.ticketCategory)!.write(draft),
  });
  const readFiles = ({ files }: TicketDraft) =>
    Promise.all(
      files.map(async (file) => ({ name: file.name, content: base64In(await dataUrlOf(file)) })),
    );
  const idempotentSave = new IdempotentSave<TicketDraft, Ticket | undefined>({
    create: async (draft, requestId) =>
      ticketService.create({
        ...ticketOf(draft),
        requestId,
        ...(draft.files.length > 0 && { files: await readFiles(draft) }),
      }),
    find: () => ticketService.tickets(),
    // An earlier ticket may have the same title.
    idOf: ({ id }) => id,
    isIt: ({ title, type, associatedClient }, draft) => {
      const ticket = ticketOf(draft);
      return title === ticket.title && type === ticket.type && associatedClient?.caid === caid;
    },
    // Tickets can't be edited, so a ticket that was already sent is reported as an error.
    refuse: ({ title = '' }) => objection('tickets.sentBefore', title),
  });

  return new EditForm<TicketDraft>({
    start: {
      ticketCategory: defaultCategory,
      title: '',
      additionalDetails: '',
      files: [],
      employees: [],
      year: '',
      deliveryMethod: 'PORTAL',
      address: '',
    },
    save: async (draft) => {
      const faults = checkFiles(draft.files, { maxTotalMb: largestTicketMb });
      const [fault] = [...faults.values()].flat();
      if (fault) throw objection(faultMessagesOf(fault).messages);
      try {
        await idempotentSave.save(draft);
      } catch (error) {
        throw errorForUser(error, idempotentSave.isInDoubt);
      }
      hide();
    },
    toast: 'tickets.created',
    about: 'tickets.create',
  });
}

/**
 * Returns an error with the reason why the service rejected the ticket, if it gives one. `isInDoubt`
 * is true if the ticket may have been created although the response was lost.
 */
function errorForUser(error: unknown, isInDoubt: boolean): unknown {
  const fault = uploadFault(error);
  if (fault) return objection(faultMessagesOf(fault).messages);
  if ((error as RemoteOperationError).messageGroup?.messages.length) return error;
  const header = isInDoubt ? 'tickets.unsure' : 'tickets.notCreated';
  const message = new VandrelMessage(
    undefined,
    `${header}Text` satisfies Key,
    'ERROR',
    [],
    header satisfies Key,
  );
  const errorWithMessage = new ValidationError('The service has not confirmed the ticket.', {
    cause: error,
    messageGroup: { messages: [message] },
  });
  return isInDoubt ? markAsPartlySaved(errorWithMessage) : errorWithMessage;
}
