import type { deliveryMethods, ticketStatuses, ticketTypes } from './codes';

export interface TicketList {
  tickets: Ticket[];
}
export interface Ticket {
  id: string;
  ticketNumber?: string;
  title?: string;
  type?: TicketType;
  ticketStatus?: (typeof ticketStatuses)[number];
  /** A moment, in ISO form. */
  createdDate?: string;
  createdBy?: string;
  associatedClient?: { caid?: string; name?: string };
}
export type TicketType = (typeof ticketTypes)[number];

export interface TicketDetails extends Ticket {
  employees: TicketEmployee[];
  deliveryMethod?: DeliveryMethod;
  address?: string;
  additionalDetails?: string;
  /** Of a reprint. Not every service says so. */
  year?: number;
  /** Not every service has them. */
  files?: { id: string; name: string }[];
  /** What support has done and said since, the latest last. */
  supportHistory: { id: string; date?: string; from?: string; text?: string }[];
}
type DeliveryMethod = (typeof deliveryMethods)[number];
export interface TicketEmployee {
  /** Their `weid`. */
  id: string;
  name: string;
}

export interface NewTicket {
  guid: string;
  caid: string;
  /** The sender's own id of it: sent again, it makes no second ticket. */
  requestId: string;
  type: TicketType;
  title: string;
  additionalDetails?: string;
  /** These of a reprint: whose W-2 of which year, and where it goes. By mail an address is needed. */
  employees?: TicketEmployee[];
  year?: number;
  deliveryMethod?: DeliveryMethod;
  address?: string;
  /** Together at most `largestTicketMb`. A file with a virus is refused (`uploadFault` reads that). */
  files?: TicketFile[];
}
interface TicketFile {
  name: string;
  /** In base64. */
  content: string;
}
export const largestTicketMb = 10;

export interface AddressSuggestion {
  addressLine1?: string;
  city?: string;
  /** Two letters. */
  state?: string;
  zipCode?: string;
}
