import { type GlobalState, GlobalStateService } from '@vandrel/framework/global-state';
import { hashQuery } from '@vandrel/framework/hash-query';
import { inject } from '@vandrel/framework/injector';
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
  const { payPeriod, view } = hashQuery.read();
  return typeof payPeriod === 'string' ? { payPeriodId: payPeriod, view: isViewId(view) ? view : undefined } : undefined;
}

/** So that a reload, a bookmark and the way back lead there. */
export function writePlace(place: Place | undefined, history: 'push' | 'replace'): void {
  hashQuery.assign({ payPeriod: place?.payPeriodId, view: place?.view }, history);
}

/** After a change of application or company, once whoever follows a link has taken the link's words out of the address. */
export function whenSettled(write: (isHere: boolean) => void): void {
  const remove = inject(GlobalStateService).subscribe(({ app }) => {
    remove();
    setTimeout(() => write(app?.id === applicationId));
  });
}
