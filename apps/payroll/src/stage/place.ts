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
  /** Left out: wherever the payroll stands. */
  view?: ViewId;
}

/** What other applications open this one with. Without a pay period it opens with the payroll center. */
export interface LaunchContext {
  destination?: string;
  /** The dashboard has its own record of it. */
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
 * Whether the address says where in this application its user wants to be. While application or company change it may still be
 * that of the former, and a link that brings a context is followed by whoever opens applications.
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

/** So that a reload, a bookmark and the way back lead there. It goes from the address with the application or the company. */
export function writePlace(place: Place | undefined, history: 'push' | 'replace'): void {
  hashQuery.assign({ route: place && format({ target: place.payPeriodId, component: place.view ?? null }) }, history);
}

/** While application or company change, the address is still that of the former. */
export function whenHere(work: () => void): void {
  const remove = inject(GlobalStateService).subscribe(({ app }) => {
    remove();
    if (app?.id === applicationId) setTimeout(work);
  });
}
