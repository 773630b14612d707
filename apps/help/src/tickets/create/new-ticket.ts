import { base64In, dataAddressOf } from '@vandrel/core/base64';
import type { DialogProps } from '@vandrel/framework/dialogs';
import { EditForm } from '@vandrel/framework/edit-form';
import { logAndSwallow, type RemoteOperationError, ValidationError } from '@vandrel/framework/errors';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { VandrelMessage, type VandrelMessageGroup } from '@vandrel/framework/messages';
import { SingleEntry } from '@vandrel/framework/sent-once';
import { checkFiles, sayFault, uploadFault } from '@vandrel/framework/upload';
import { isEqual } from 'es-toolkit';
import { largestTicketMb, type NewTicket, type Ticket, type TicketEmployee } from '../../records/tickets';
import type { Key } from '../texts/en';
import { ticketService } from '../ticket-service';
import { ticketCategories } from './category-registry';

export interface NewTicketData {
  company: ClientSelectionItem;
  defaultCategory?: string;
  /** There nobody has to wait until it is sent. */
  fromReportingApp: boolean;
}

/** All that somebody may enter. What they have written stays when they choose another category. */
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

/** What the form of a category is given. */
export interface TicketFormProps {
  edit: EditForm<TicketDraft>;
  company: ClientSelectionItem;
  testIdPrefix: string;
}

export function newTicket({ data: { company, defaultCategory = '' }, hide }: DialogProps<NewTicketData>) {
  let before: Promise<readonly Ticket[] | undefined>;
  let last: { draft: TicketDraft; requestId: string; entry: SingleEntry } | undefined;

  const send = async (draft: TicketDraft) => {
    // Whoever has changed something means another ticket.
    if (!last || !isEqual(last.draft, draft)) last = { draft, requestId: crypto.randomUUID(), entry: new SingleEntry() };
    const { requestId, entry } = last;
    const { caid } = company;
    const { ticketCategory, additionalDetails, files } = draft;
    const ticket: Omit<NewTicket, 'guid'> = {
      caid,
      requestId,
      type: ticketCategory as NewTicket['type'],
      additionalDetails: additionalDetails.trim(),
      ...ticketCategories.getCategory(ticketCategory)!.write(draft),
      ...(files.length > 0 && {
        files: await Promise.all(files.map(async (file) => ({ name: file.name, content: base64In(await dataAddressOf(file)) }))),
      }),
    };
    const isIt = ({ title, type, associatedClient }: Ticket) =>
      title === ticket.title && type === ticket.type && associatedClient.caid === caid;
    const isThere = async () => {
      const known = await before;
      if (!known) return false;
      const ids = new Set(known.map(({ id }) => id));
      return (await ticketService.all()).some((one) => !ids.has(one.id) && isIt(one));
    };
    await entry.send(() => ticketService.create(ticket), isThere);
  };

  const edit = new EditForm<TicketDraft>({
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
      const [fault] = checkFiles(draft.files, { maxTotalMb: largestTicketMb }).values();
      if (fault) throw refusal(sayFault(fault));
      try {
        await send(draft);
      } catch (error) {
        throw inWords(error);
      }
      hide();
    },
    toast: 'tickets.created' satisfies Key,
    about: 'tickets.create' satisfies Key,
  });
  return {
    edit,
    connect() {
      before = ticketService.all().catch(logAndSwallow('Nobody knows which tickets there are.'));
    },
  };
}

const refusal = (messageGroup: VandrelMessageGroup) =>
  new ValidationError('The ticket was not created.', { severity: 'NONE', messageGroup });

/** Why the service has not taken it, if it says so. */
function inWords(error: unknown): unknown {
  const fault = uploadFault(error);
  if (fault) return refusal(sayFault(fault));
  if ((error as RemoteOperationError).messageGroup?.messages.length) return error;
  const message = new VandrelMessage(undefined, 'tickets.notCreatedText' satisfies Key, 'ERROR', [], 'tickets.notCreated' satisfies Key);
  return new ValidationError('The ticket was not created.', { cause: error, messageGroup: { messages: [message] } });
}
