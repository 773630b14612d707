import { createContext, useContext } from 'react';
import type { TicketOrigin } from './origin';

/** What outlasts a change of company. */
export interface TicketApp {
  origin: TicketOrigin;
  /** Once somebody has looked at a ticket, the way back no longer leads to the help center. */
  detailsVisited: boolean;
  visitDetails(): void;
  /** A new ticket is to open by itself. */
  autoOpen: boolean;
  endAutoOpen(): void;
}

export const TicketAppContext = createContext<TicketApp | undefined>(undefined);
export const useTicketApp = (): TicketApp => useContext(TicketAppContext)!;
