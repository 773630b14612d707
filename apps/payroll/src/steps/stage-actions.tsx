import { createContext, type ReactNode, useContext } from 'react';
import { createPortal } from 'react-dom';

export const StageActionsContext = createContext<HTMLElement | null>(null);

/** The buttons of a view, where the stage has them: beside the title, on a phone in a bar at the foot of the page. */
export function StageActions({ children }: { children: ReactNode }) {
  const place = useContext(StageActionsContext);
  return place && createPortal(children, place);
}
