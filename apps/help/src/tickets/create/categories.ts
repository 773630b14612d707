import { translator } from '@vandrel/framework/locale';
import type { TicketType } from '../../records/tickets';
import type { Key } from '../texts/en';
import { ticketCategories } from './category-registry';
import type { TicketDraft } from './new-ticket';
import { ReprintForm } from './reprint-form';
import { TitleForm } from './title-form';

const textOf = translator<Key>();

const titleOnlyCategories = ['PAYROLL', 'ACCESS'] as const satisfies readonly TicketType[];
const write = ({ title }: TicketDraft) => ({ title: title.trim() });

for (const [order, id] of titleOnlyCategories.entries()) {
  ticketCategories.register({
    id,
    order,
    displayName: `tickets.type.${id}` satisfies Key,
    description: `tickets.about.${id}` satisfies Key,
    formComponent: TitleForm,
    write,
  });
}

ticketCategories.register({
  id: 'REPRINT_W2' satisfies TicketType,
  order: 2,
  displayName: 'tickets.type.REPRINT_W2' satisfies Key,
  description: 'tickets.about.REPRINT_W2',
  formComponent: ReprintForm,
  write: ({ employees, year, deliveryMethod, address }) => ({
    title: textOf('tickets.reprint.title', year),
    employees: [...employees],
    year: Number(year),
    deliveryMethod,
    ...(deliveryMethod === 'MAIL' && { address: address.trim() }),
  }),
});
