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

/** Where a screen stands that only opens in a company. */
export interface PlaceInCompany extends Place {
  readonly company: ClientSelectionItem;
}

/** Whoever draws a screen hands its place down. Controllers get it too: `connect({ id, company }: Place)`. */
export const PlaceContext = createContext<Place | undefined>(undefined);

export const placeOf = (id: string): Place => ({ id, company: workingCompany() });

/**
 * For whoever leads on once a service has answered: by then the user may have chosen another application or company, and gets there.
 *
 *     const isHere = stillHereCheck();
 *     await service.save(record);
 *     if (isHere()) openPage(next);
 */
export function stillHereCheck(): () => boolean {
  const present = () => {
    const state = inject(GlobalStateService).getComingState();
    return `${state.app?.id} ${workingCompany(state)?.caid}`;
  };
  const here = present();
  return () => present() === here;
}

export function usePlace(): Place {
  const place = useContext(PlaceContext);
  if (!place) throw new IllegalArgumentError('This view stands in no place: whoever draws it hands one down with `PlaceContext`.');
  return place;
}

/** The company of a view that only opens in one. */
export const useCompany = (): ClientSelectionItem => usePlace().company!;
