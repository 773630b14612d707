import { type GlobalState, GlobalStateService } from '@vandrel/framework/global-state';
import { hashQuery } from '@vandrel/framework/hash-query';
import { inject } from '@vandrel/framework/injector';
import { format, routesFromHash } from '@vandrel/quon/route-utils';
import { isEqual } from 'es-toolkit';
import { PayrollApplicationConstants } from '../constants';
import { isViewId, type ViewId } from './views';

/** A payroll that somebody is at, or wants to be at. */
export interface Place {
  payPeriodId: string;
  /** Left out, the payroll's status decides: see `viewFor`. */
  view?: ViewId;
}

/** The context with which other applications open this one. Without a pay period the payroll center shows. */
export interface LaunchContext {
  destination?: string;
  /** The dashboard hands over a record of its own, which has `payPeriodId`. */
  payPeriod?: { payPeriodId?: string | number; primaryId?: { entityKey: string } };
  source?: string;
}

export const applicationId = 'PAYROLL_HTML';
const { REVIEW_PAYROLL_VIEW } = PayrollApplicationConstants;

export function placeInLaunch({ destination, payPeriod }: LaunchContext): Place | undefined {
  const id = payPeriod?.payPeriodId ?? payPeriod?.primaryId?.entityKey;
  if (destination === 'Payroll Center' || id === undefined) return undefined;
  return { payPeriodId: `${id}`, view: destination === 'Review Payroll' ? REVIEW_PAYROLL_VIEW : undefined };
}

/**
 * Whether the address speaks of a place in this application. While application or company change it may still be
 * that of the former one, and a link with a context reaches `load` instead.
 */
export function isOurAddress({ clients }: GlobalState): boolean {
  const { app, clients: shown = [], appContext } = hashQuery.read();
  const caids = clients.map(({ caid }) => caid);
  return app === applicationId && appContext === undefined && isEqual([shown].flat(), caids);
}

export function placeInAddress(): Place | undefined {
  const [route] = routesFromHash();
  return route && { payPeriodId: route.target, view: isViewId(route.component) ? route.component : undefined };
}

/** So that a reload, a bookmark and the back button lead there. A change of application or company removes it again. */
export function writePlace(place: Place | undefined, history: 'push' | 'replace'): void {
  hashQuery.assign({ route: place && format({ target: place.payPeriodId, component: place.view ?? null }) }, history);
}

/** Waits until the change that opens this application has reached the address. */
export function whenHere(work: () => void): void {
  const remove = inject(GlobalStateService).subscribe(({ app }) => {
    remove();
    if (app?.id === applicationId) setTimeout(work);
  });
}
