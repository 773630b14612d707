import { createContext, useContext } from 'react';
import type { TicketOrigin } from './origin';

/** State of the ticket pages that stays when the user chooses another company. */
export interface TicketApp {
  origin: TicketOrigin;
  /**
   * True after the user has opened a ticket. The page then no longer shows a link back to the help
   * center.
   */
  detailsVisited: boolean;
  visitDetails(): void;
  /** True if the dialog for a new ticket opens when the page is loaded. */
  autoOpen: boolean;
  endAutoOpen(): void;
}

export const TicketAppContext = createContext<TicketApp | undefined>(undefined);
export const useTicketApp = (): TicketApp => useContext(TicketAppContext)!;
