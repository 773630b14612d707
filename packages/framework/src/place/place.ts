import { createContext, useContext } from 'react';
import { IllegalArgumentError } from '../errors/errors';
import {
  type ClientSelectionItem,
  GlobalStateService,
  workingCompany,
} from '../global-state/global-state';
import { inject } from '../injector/injector';

/**
 * The place in which a screen is shown. Screens get their id from it, and load the data of its
 * company.
 */
export interface Place {
  readonly id: string;
  /**
   * The company for which the screen was opened, even while the page is still switching to that
   * company. Undefined for users without a company.
   */
  readonly company: ClientSelectionItem | undefined;
}

export interface PlaceInCompany extends Place {
  readonly company: ClientSelectionItem;
}

/**
 * The place of the current screen. The code that renders a screen has to set it. Controllers get
 * the place as well: `connect({ id, company }: Place)`.
 */
export const PlaceContext = createContext<Place | undefined>(undefined);

export const placeOf = (id: string): Place => ({ id, company: workingCompany() });

/**
 * Returns a function that tells whether the user is still in the same application and company. Call
 * it after a request, before you open another screen: the user may have left in the meantime.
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
  if (!place)
    throw new IllegalArgumentError('This view has no place. Draw it inside a `PlaceContext`.');
  return place;
}

/** Returns the company of the current screen. Only use it in screens that always have one. */
export const useCompany = (): ClientSelectionItem => usePlace().company!;
