import { QelField } from '@vandrel/framework/kit/field';
import type { TicketFormProps } from './new-ticket';

export const TitleForm = ({ edit }: TicketFormProps) => (
  <QelField {...edit.field('title')} label="tickets.title" required error="tickets.titleMissing" />
);
