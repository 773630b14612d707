import { createContext, type ReactNode, useContext } from 'react';
import { createPortal } from 'react-dom';

export const ActionsPlace = createContext<HTMLElement | null>(null);

/** The buttons of a view, where the stage has them: beside the title, on a phone in a bar at the foot of the page. */
export function StageActions({ children }: { children: ReactNode }) {
  const place = useContext(ActionsPlace);
  return place && createPortal(children, place);
}
