import { answers, listOf, withoutAnswer } from '@vandrel/framework/answers';
import { DataError } from '@vandrel/framework/errors';
import { broadcast, onBroadcast } from '@vandrel/framework/eventing';
import { get, patch, post, put, restService, type ServiceOptions } from '@vandrel/framework/rest-service';
import { quon } from '@vandrel/quon/quon';
import type { AccessibleBalance, AnnualCheckup, AnnualCheckupAnswer, Consent, Offer, Referral } from '../records/offers';

const json = { 'Content-Type': 'application/json', 'X-Requested-With': 'html5' };
const wellness = (purpose: string) => ({ headers: { ...json, 'x-vndl-bizpn': purpose, 'x-vndl-comp': 'employeewellness-static' } });

/** These services take no other headers than those in their tables. */
const records: ServiceOptions = { read: answers.read };
const tasks = restService(
  'employee-wellness-tasks-rem',
  { checkup: get<AnnualCheckupAnswer>()('/empwellnesstasks-rem/api/me/caid/:caid/annual-checkup-tasks') },
  records,
);
const offers = restService(
  'employee-wellness-remote',
  {
    all: get<Offer[]>()('/employeewellness-rem/v1/offers', wellness('getOffers')),
    refer: post<Referral, { applicationLocaleKey: string }>()('/employeewellness-rem/v1/referrals', wellness('getReferrals')),
  },
  records,
);
const consents = restService(
  'employee-wellness-remote',
  { set: put<unknown, Consent>()('/employeewellness-rem/v1/consents', wellness('setConsent')) },
  withoutAnswer,
);
const completion = '/empwellnesstasks-rem/api/me/offers-task/complete';
const offersTask = restService(
  'employee-wellness-tasks-remote',
  {
    complete: patch<unknown>()(completion, {
      headers: { ...json, 'x-vndl-bizpn': 'CompleteMyOffersTask', 'x-vndl-comp': 'Vandrel Quon', 'x-vndl-svc': completion.slice(1) },
    }),
  },
  withoutAnswer,
);
const payOnDemand = restService(
  'payondemand-rem',
  {
    balance: get<AccessibleBalance[]>()('/payondemand-rem/accessibleBalance?caid=:caid?', {
      headers: { ...json, 'x-vndl-bizpn': 'getAccessibleBalance' },
    }),
  },
  records,
);

/** What is left of this year's check-up; nothing where the company has none. */
export const annualCheckup = async (caid: string): Promise<AnnualCheckup | undefined> => (await tasks.checkup({ caid })).content;

/** One without a partner offers nothing. */
export const allOffers = async (): Promise<Offer[]> => listOf(await offers.all()).filter(({ partnerResource }) => partnerResource);

const seen = 'vandrel.app.myOffers.seen';
/** That is one of the things to do in the annual check-up. */
export async function completeOffersTask(): Promise<void> {
  await offersTask.complete();
  broadcast(seen);
}
export const onOffersSeen = (listener: () => void) => onBroadcast(seen, listener);

export async function referralAddress(applicationLocaleKey: string): Promise<string> {
  const { referralUrlWithRedirect } = await offers.refer({}, { applicationLocaleKey });
  if (!referralUrlWithRedirect) throw new DataError('Unable to get referralUrlWithRedirect');
  return referralUrlWithRedirect;
}

/** How much of their pay somebody can have already, company by company. */
export async function accessibleBalances(caid: readonly string[]): Promise<number[]> {
  const results = await payOnDemand.balance({ caid });
  const amounts = [results].flat().flatMap((result) => result?.data?.accessibleBalanceAmount ?? []);
  if (amounts.length === 0) throw new DataError('Accessible Balance data is null');
  return amounts;
}

const consentStatusChanged = 'vandrel.app.conappmgt.drawers.partnerDrawerV2.consentStatusChanged';
/** Whether a partner may have the user's data: by this an offer is connected. */
export async function setConsent(consent: Consent): Promise<void> {
  await consents.set({}, consent);
  void quon.bus.fire(consentStatusChanged, consent);
}
export const onConsentChange = (listener: () => void) => quon.bus.on(consentStatusChanged, listener);
