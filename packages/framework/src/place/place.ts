import { createContext, useContext } from 'react';
import { IllegalArgumentError } from '../errors/errors';
import { type ClientSelectionItem, GlobalStateService, workingCompany } from '../global-state/global-state';
import { inject } from '../injector/injector';

/** Where a screen stands. It is told, and never names its own id; and what it loads, it loads for this company. */
export interface Place {
  readonly id: string;
  /** The one it was opened for, also while the page is still changing over to it. A user without any has none. */
  readonly company: ClientSelectionItem | undefined;
}

/** Whoever draws a screen hands its place down. Controllers get it too: `connect({ id, company }: Place)`. */
export const PlaceContext = createContext<Place | undefined>(undefined);

export const placeOf = (id: string): Place => ({ id, company: workingCompany(inject(GlobalStateService).getComingState()) });

export function usePlace(): Place {
  const place = useContext(PlaceContext);
  if (!place) throw new IllegalArgumentError('This view stands in no place: whoever draws it hands one down with `PlaceContext`.');
  return place;
}
