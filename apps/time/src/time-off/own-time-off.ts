import type { Day } from '@vandrel/core/day';
import type { Place } from '@vandrel/framework/place';
import { RefreshingLoad } from '@vandrel/framework/refreshing-load';
import { type TimeAccount, undefinedIfMissing } from '@vandrel/time/account';
import { dayIn } from '@vandrel/time/clock';
import { onNotice, sendNotice } from '@vandrel/time/notices';
import type { TimePreference } from '@vandrel/time/records';
import {
  type BuyoutBalance,
  type ShownRequest,
  shownRequest,
  type TimeOffPolicyData,
  type TimeOffPolicyDetail,
  type TimeOffRequest,
} from '@vandrel/time/time-off';
import { orderBy } from 'es-toolkit';
import { when } from 'mobx';
import { timeOffAnalytics } from './analytics';
import type { Key } from './texts/en';

export interface TimeOffData {
  policy: TimeOffPolicyData;
  /** The latest first. */
  requests: readonly ShownRequest[];
  /** At the company. */
  today: Day;
  preference: TimePreference;
  /** What can be paid out takes long to work out: some companies have it asked for on its own. */
  loadsBuyoutsSeparately: boolean;
}

const stages = ['TAHTML_EMP', 'TAA_INTERNAL'];
const minute = 60_000;

/** Where the service tells no rules, there are no balances, and nothing can be asked for. A usual day is only proposed. */
const noPolicy: TimeOffPolicyData = {
  TimeOffPolicyDetails: [],
  NoOfDecimalPlacesToDisplay: 2,
  DefaultTimeOffStartTime: '1900-01-01T09:00:00',
  DefaultTORToSecs: 8 * 3600,
};

/** The days off of one person in one company, for whichever screens show them. Managers decide while somebody looks. */
export class OwnTimeOff {
  private readonly fresh = new RefreshingLoad(() => this.ask(), minute);
  readonly load = this.fresh.load;

  constructor(readonly account: TimeAccount) {}

  connect({ id }: Place) {
    const isThere = () => this.load.value !== undefined;
    return [
      this.fresh.start(),
      onNotice('MY_PLANS_CHANGED', this.fresh.renew),
      stages.includes(id) && when(isThere, () => timeOffAnalytics.load()),
    ];
  }

  /** With what was changed last: a day that was just taken back can be asked for again, and hours are paid out once. */
  async settled(): Promise<TimeOffData> {
    await this.load.settled();
    return this.load.value!;
  }

  private async ask(): Promise<TimeOffData> {
    const { account } = this;
    const [policy, requests, preference, features, now] = await Promise.all([
      account.call('EMPLOYEE.PTO.GET_TIME_OFF_POLICY', {}).catch(undefinedIfMissing),
      account.rows('EMPLOYEE.PTO.GET_TIME_OFF_REQUESTS', {}),
      account.preference(),
      account.features(),
      account.now(),
    ]);
    return {
      policy: { ...noPolicy, ...policy },
      requests: orderBy(requests.map(shownRequest), ['StartDateTime'], ['desc']),
      today: dayIn(now),
      preference,
      loadsBuyoutsSeparately: features.has('EXCLUDEBUYOUTBALANCES'),
    };
  }
}

/** A request was made, or taken back. */
export function tellOfChange(): void {
  sendNotice('MY_PLANS_CHANGED', undefined);
  sendNotice('REFRESH_ADMIN_HUB', undefined);
}

export const isOffered = ({ TORAllowed }: TimeOffPolicyDetail): boolean => TORAllowed;
export const canBePaidOut = ({ AllowEEBuyout }: TimeOffPolicyDetail): boolean => AllowEEBuyout;
export const isShown = ({ PayType, HideBalanceOnEmpTOR }: TimeOffPolicyDetail): boolean =>
  PayType?.PayTypeName !== '' && !HideBalanceOnEmpTOR;
/** A key, or a ready text. */
export const nameOf = ({ PayType }: TimeOffPolicyDetail): string =>
  PayType?.PayTypeName ?? ('app.time.employee.pto.widget.title.timeOff' satisfies Key);

/** Some services tell no ids of requests: then one is known by when it was sent, and for when. */
export const keyOf = ({ TimeOffRequestID: id, DateTimeSubmitted, StartDateTime }: Omit<TimeOffRequest, 'StatusType'>): string =>
  `${id ?? [DateTimeSubmitted, StartDateTime]}`;

/** Still to come, or still to be decided. */
export function isUpcoming({ IsBuyoutRequest, StatusType, EndDateTime, StartDateTime, days }: ShownRequest, today: Day): boolean {
  if (IsBuyoutRequest) return StatusType === 'Requested' || StatusType === 'CancellationRequested';
  const last = dayIn(EndDateTime ?? days.at(-1)?.start ?? StartDateTime);
  return StatusType !== 'CancellationApproved' && (!last || last >= today);
}

const keys = ['TimeOffPolicyID', 'TimeOffPolicyDetailID', 'PayTypeID'] as const;

export async function loadBuyout(
  account: TimeAccount,
  detail: TimeOffPolicyDetail,
  { loadsBuyoutsSeparately }: TimeOffData,
): Promise<BuyoutBalance | undefined> {
  if (!loadsBuyoutsSeparately) return detail.BuyoutDetail;
  const found = await account.rows('EMPLOYEE.PTO.GET_BUYOUT_BALANCES', {});
  return found.find((entry) => keys.every((key) => entry[key] === detail[key])) ?? detail.BuyoutDetail;
}
