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
  /** Sorted by date, the latest first. */
  requests: readonly ShownRequest[];
  /** Today's date in the company's time zone. */
  today: Day;
  preference: TimePreference;
  /**
   * The service needs a long time to calculate buyouts. For some companies, they are loaded
   * separately.
   */
  loadsBuyoutsSeparately: boolean;
}

const stages = ['TAHTML_EMP', 'TAA_INTERNAL'];
const minute = 60_000;

/**
 * Used if the service sends no policy. Then there are no balances and no requests. The usual hours
 * of a day are only a suggestion.
 */
const noPolicy: TimeOffPolicyData = {
  TimeOffPolicyDetails: [],
  NoOfDecimalPlacesToDisplay: 2,
  DefaultTimeOffStartTime: '1900-01-01T09:00:00',
  DefaultTORToSecs: 8 * 3600,
};

/**
 * The time off of one employee in one company, for all screens that show it. It is updated
 * regularly, because managers can decide at any time.
 */
export class OwnTimeOff {
  private readonly refreshing = new RefreshingLoad(() => this.readData(), minute);
  readonly load = this.refreshing.load;

  constructor(readonly account: TimeAccount) {}

  connect({ id }: Place) {
    const isThere = () => this.load.value !== undefined;
    return [
      this.refreshing.start(),
      onNotice('MY_PLANS_CHANGED', this.refreshing.renew),
      stages.includes(id) && when(isThere, () => timeOffAnalytics.load()),
    ];
  }

  /**
   * Returns the data after the last change. Otherwise, days that were just canceled couldn't be
   * requested again, and hours could be paid out twice.
   */
  async settled(): Promise<TimeOffData> {
    await this.load.settled();
    return this.load.value!;
  }

  private async readData(): Promise<TimeOffData> {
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

/** Call this after a request was sent or canceled. */
export function tellOfChange(): void {
  sendNotice('MY_PLANS_CHANGED', undefined);
  sendNotice('REFRESH_ADMIN_HUB', undefined);
}

export const canBeRequested = ({ TORAllowed }: TimeOffPolicyDetail): boolean => TORAllowed;
export const canBePaidOut = ({ AllowEEBuyout }: TimeOffPolicyDetail): boolean => AllowEEBuyout;
export const isBalanceShown = ({ PayType, HideBalanceOnEmpTOR }: TimeOffPolicyDetail): boolean =>
  PayType?.PayTypeName !== '' && !HideBalanceOnEmpTOR;
/** Returns a text key or a ready text. */
export const typeNameOf = ({ PayType }: TimeOffPolicyDetail): string =>
  PayType?.PayTypeName ?? ('app.time.employee.pto.widget.title.timeOff' satisfies Key);

/**
 * Returns a unique key for a request. Some services send no ids, so the time of submission and the
 * first day replace it.
 */
export const requestKeyOf = ({
  TimeOffRequestID: id,
  DateTimeSubmitted,
  StartDateTime,
}: Omit<TimeOffRequest, 'StatusType'>): string => `${id ?? [DateTimeSubmitted, StartDateTime]}`;

/** Returns true for future requests and for those that wait for a decision. */
export function isUpcoming(
  { IsBuyoutRequest, StatusType, EndDateTime, StartDateTime, days }: ShownRequest,
  today: Day,
): boolean {
  if (IsBuyoutRequest) return StatusType === 'Requested' || StatusType === 'CancellationRequested';
  const lastDay = dayIn(EndDateTime ?? days.at(-1)?.start ?? StartDateTime);
  return StatusType !== 'CancellationApproved' && (!lastDay || lastDay >= today);
}

const balanceKeys = ['TimeOffPolicyID', 'TimeOffPolicyDetailID', 'PayTypeID'] as const;

export async function loadBuyout(
  account: TimeAccount,
  detail: TimeOffPolicyDetail,
  { loadsBuyoutsSeparately }: TimeOffData,
): Promise<BuyoutBalance | undefined> {
  if (!loadsBuyoutsSeparately) return detail.BuyoutDetail;
  const balances = await account.rows('EMPLOYEE.PTO.GET_BUYOUT_BALANCES', {});
  return (
    balances.find((entry) => balanceKeys.every((key) => entry[key] === detail[key])) ??
    detail.BuyoutDetail
  );
}
