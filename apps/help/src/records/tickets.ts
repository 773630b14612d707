import type { deliveryMethods, ticketStatuses, ticketTypes } from './codes';

// Support tickets. All addresses begin with /landingaux-rem.

/** GET /landingaux-rem/management/:guid/tickets answers those of all companies that the user works for, the latest first. */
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

/** GET /landingaux-rem/management/:guid/company/:caid/tickets/:id; 404 where there is none. */
export interface TicketDetails extends Ticket {
  employees: TicketEmployee[];
  deliveryMethod?: DeliveryMethod;
  address?: string;
  additionalDetails?: string;
  /** Of a reprint. Not every service says so. */
  year?: number;
  /** Not every service has them. GET /landingaux-rem/management/:guid/company/:caid/tickets/:ticketId/files/:id gives one. */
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

/** POST /landingaux-rem/management/:guid/company/:caid/ticket/create answers the `Ticket`, or refuses with messages for the user. */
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

/** GET /landingaux-rem/addressSuggestions?search=:search answers these as a plain list. */
export interface AddressSuggestion {
  addressLine1?: string;
  city?: string;
  /** Two letters. */
  state?: string;
  zipCode?: string;
}
