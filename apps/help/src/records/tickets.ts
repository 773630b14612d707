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
  /** The year of the W-2 to reprint. Some services don't send it. */
  year?: number;
  /** Some services don't send them. */
  files?: { id: string; name: string }[];
  /** The history of the ticket, with the answers of support. The latest entry is the last one. */
  supportHistory: { id: string; date?: string; from?: string; text?: string }[];
}
type DeliveryMethod = (typeof deliveryMethods)[number];
export interface TicketEmployee {
  /** The `weid` of the employee. */
  id: string;
  name: string;
}

export interface NewTicket {
  guid: string;
  caid: string;
  /** Chosen by the client. A second request with the same id doesn't create another ticket. */
  requestId: string;
  type: TicketType;
  title: string;
  additionalDetails?: string;
  /**
   * The following fields belong to a reprint: the employees, the year of their W-2s, and how to
   * deliver them. Delivery by mail needs an address.
   */
  employees?: TicketEmployee[];
  year?: number;
  deliveryMethod?: DeliveryMethod;
  address?: string;
  /**
   * Together at most `largestTicketMb`. The service rejects files with a virus, which `uploadFault`
   * recognizes.
   */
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
  /** The two-letter code of the state. */
  state?: string;
  zipCode?: string;
}
