import { createContext, type ReactNode, useContext } from 'react';
import { createPortal } from 'react-dom';

export const StageActionsContext = createContext<HTMLElement | null>(null);

/** Renders the buttons of a view next to the title. On a phone, they are in a bar at the bottom. */
export function StageActions({ children }: { children: ReactNode }) {
  const place = useContext(StageActionsContext);
  return place && createPortal(children, place);
}
