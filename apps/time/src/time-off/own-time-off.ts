import { type Day, today } from '@vandrel/core/day';
import { Load } from '@vandrel/framework/load';
import type { Place } from '@vandrel/framework/place';
import type { TimeAccount } from '@vandrel/time/account';
import { dayIn } from '@vandrel/time/clock';
import { onNotice, tell } from '@vandrel/time/notices';
import type { TimePreference } from '@vandrel/time/records';
import type { BuyoutBalance, TimeOffPolicyData, TimeOffPolicyDetail, TimeOffRequest } from '@vandrel/time/time-off';
import { orderBy } from 'es-toolkit';
import { timeOffAnalytics } from './analytics';

export interface TimeOffAtHand {
  policy: TimeOffPolicyData;
  /** The latest first. */
  requests: readonly TimeOffRequest[];
  preference: TimePreference;
  /** What can be paid out takes long to work out: some companies have it asked for on its own. */
  hasBuyoutsApart: boolean;
}

const stages = ['TAHTML_EMP', 'TAA_INTERNAL'];

/** The days off of one person in one company, for whichever screens show them. */
export class OwnTimeOff {
  readonly load = new Load(() => this.ask());

  constructor(readonly account: TimeAccount) {}

  connect({ id }: Place) {
    void this.load.run().then(() => stages.includes(id) && this.load.value && timeOffAnalytics.PTOwidgetStageLoad());
    return [onNotice('MY_PLANS_CHANGED', () => void this.load.again()), this.load.end];
  }

  private async ask(): Promise<TimeOffAtHand> {
    const { account } = this;
    const [policy, { value: requests }, preference, features] = await Promise.all([
      account.call('EMPLOYEE.PTO.GET_TIME_OFF_POLICY', {}),
      account.call('EMPLOYEE.PTO.GET_TIME_OFF_REQUESTS', {}),
      account.preference(),
      account.features(),
    ]);
    return {
      policy,
      requests: orderBy(requests, ['StartDateTime'], ['desc']),
      preference,
      hasBuyoutsApart: features.has('EXCLUDEBUYOUTBALANCES'),
    };
  }
}

/** A request was made, or taken back. */
export function tellOfChange(): void {
  tell('MY_PLANS_CHANGED', undefined);
  tell('REFRESH_ADMIN_HUB', undefined);
}

export const isOffered = ({ TORAllowed }: TimeOffPolicyDetail): boolean => TORAllowed;
export const canBePaidOut = ({ AllowEEBuyout }: TimeOffPolicyDetail): boolean => AllowEEBuyout;
export const isShown = ({ PayType, HideBalanceOnEmpTOR }: TimeOffPolicyDetail): boolean =>
  PayType.PayTypeName !== '' && !HideBalanceOnEmpTOR;

/** Still to come, or still to be decided. */
export function isUpcoming({ IsBuyoutRequest, StatusType, EndDateTime }: TimeOffRequest, now: Day = today()): boolean {
  if (IsBuyoutRequest) return StatusType === 'Requested' || StatusType === 'CancellationRequested';
  return StatusType !== 'CancellationApproved' && dayIn(EndDateTime) >= now;
}

const keys = ['TimeOffPolicyID', 'TimeOffPolicyDetailID', 'PayTypeID'] as const;

export async function loadBuyout(
  account: TimeAccount,
  detail: TimeOffPolicyDetail,
  { hasBuyoutsApart }: TimeOffAtHand,
): Promise<BuyoutBalance | undefined> {
  if (!hasBuyoutsApart) return detail.BuyoutDetail;
  const { value } = await account.call('EMPLOYEE.PTO.GET_BUYOUT_BALANCES', {});
  return value.find((entry) => keys.every((key) => entry[key] === detail[key])) ?? detail.BuyoutDetail;
}
