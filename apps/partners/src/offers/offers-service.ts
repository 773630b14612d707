import {
  done,
  idsAsStrings,
  optionalRecord,
  rows,
  textsInUserLanguage,
} from '@vandrel/framework/answers';
import { DataError } from '@vandrel/framework/errors';
import { broadcast } from '@vandrel/framework/eventing';
import { get, patch, post, put, restService } from '@vandrel/framework/rest-service';
import { quon } from '@vandrel/quon/quon';
import type { AnnualCheckup, Consent, Offer } from '../records/offers';

const json = { 'Content-Type': 'application/json', 'X-Requested-With': 'html5' };
const wellness = (purpose: string) => ({
  headers: { ...json, 'x-vndl-bizpn': purpose, 'x-vndl-comp': 'employeewellness-static' },
});

// These services accept only the headers listed here and the language header that every browser
// sends.
const tasks = restService(
  'employee-wellness-tasks-rem',
  {
    checkup: optionalRecord(
      get<AnnualCheckup>()('/empwellnesstasks-rem/api/me/caid/:caid/annual-checkup-tasks'),
    ),
  },
  idsAsStrings,
);
const offers = restService(
  'employee-wellness-remote',
  {
    all: rows(get<Offer>()('/employeewellness-rem/v1/offers', wellness('getOffers'))),
    refer: optionalRecord(
      post<string, { applicationLocaleKey: string }>()(
        '/employeewellness-rem/v1/referrals',
        wellness('getReferrals'),
      ),
      'referralUrlWithRedirect',
    ),
    consent: done(
      put<unknown, Consent>()('/employeewellness-rem/v1/consents', wellness('setConsent')),
    ),
  },
  { ...textsInUserLanguage, ...idsAsStrings },
);
const completion = '/empwellnesstasks-rem/api/me/offers-task/complete';
const offersTask = restService('employee-wellness-tasks-remote', {
  complete: done(
    patch()(completion, {
      headers: {
        ...json,
        'x-vndl-bizpn': 'CompleteMyOffersTask',
        'x-vndl-comp': 'Vandrel Quon',
        'x-vndl-svc': completion.slice(1),
      },
    }),
  ),
});
const payOnDemand = restService('payondemand-rem', {
  balances: rows(
    get<number>()('/payondemand-rem/accessibleBalance?caid=:caid?', {
      headers: { ...json, 'x-vndl-bizpn': 'getAccessibleBalance' },
    }),
    'accessibleBalanceAmount',
  ),
});

/** Returns the open tasks of this year's checkup, or `undefined` if the company has none. */
export const annualCheckup = (caid: string): Promise<AnnualCheckup | undefined> =>
  tasks.checkup({ caid });

/** Returns the offers. Records without a partner are left out. */
export async function allOffers(): Promise<Offer[]> {
  const found = await offers.all();
  return found.filter(({ partnerResource }) => partnerResource);
}

export const CHECKUP_TASKS_CHANGED = 'vandrel.app.myOffers.seen';
export async function completeOffersTask(): Promise<void> {
  await offersTask.complete();
  broadcast(CHECKUP_TASKS_CHANGED);
}

export async function referralAddress(applicationLocaleKey: string): Promise<string> {
  const address = await offers.refer({}, { applicationLocaleKey });
  if (!address) throw new DataError('Unable to get referralUrlWithRedirect');
  return address;
}

/** Returns how much of their pay the employee can already get, one amount for each company. */
export async function accessibleBalances(caid: readonly string[]): Promise<number[]> {
  const amounts = await payOnDemand.balances({ caid });
  if (amounts.length === 0) throw new DataError('Accessible Balance data is null');
  return amounts;
}

const consentStatusChanged = 'vandrel.app.conappmgt.drawers.partnerDrawerV2.consentStatusChanged';
/**
 * Stores whether a partner may get the user's data. An offer counts as connected while the partner
 * may.
 */
export async function setConsent(consent: Consent): Promise<void> {
  await offers.consent({}, consent);
  void quon.bus.fire(consentStatusChanged, consent);
}
export const onConsentChange = (listener: () => void) =>
  quon.bus.on(consentStatusChanged, listener);
