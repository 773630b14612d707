import { rowsOf } from '@vandrel/time/records';
import type { AccrualType, AdminTimeOffAccrual, TimeOffBalance } from '@vandrel/time/time-off';
import type { PersonsTimeOff } from './host';

type About = Pick<PersonsTimeOff, 'account' | 'userId'>;

export async function readBalances({ account, userId: TLRUserID }: About): Promise<TimeOffBalance[]> {
  return rowsOf((await account.call('ADMIN.TIMEOFFADMIN.TIMEOFFBALANCE.GET_TIME_OFF_BALANCES', { TLRUserID })).TimeOffBalances);
}

/** Of one kind of time off, the latest first. Without `types` everything. */
export async function readLedger(
  { account, userId: TLRUserID }: About,
  PayTypeID: number,
  TimeOffAccrualTypes: AccrualType[] = [],
): Promise<AdminTimeOffAccrual[]> {
  const asked = { TLRUserID, PayTypeID, TimeOffAccrualTypes };
  return rowsOf((await account.call('ADMIN.TIMEOFFADMIN.TIMEOFFACCRUAL.GET_TIME_OFF_ACCRUAL_DATA', asked)).TimeOffAccruals);
}
