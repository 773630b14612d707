import { DataError } from '@vandrel/framework/errors';
import type { TimeAccount } from '@vandrel/time/account';
import type { TimePreference } from '@vandrel/time/records';
import { isEmptyObject, isEqual } from 'es-toolkit';

/** Keeps what somebody has chosen to see. Not every service says that it has: where nothing comes back, what it has kept tells. */
export async function savePreference(account: TimeAccount, chosen: Partial<TimePreference>): Promise<void> {
  const answer = await account.call('EMPLOYEE.USER_PREFERENCE.UPDATE_USER_PREFERENCE', { UserPreference: chosen });
  account.forget('preference');
  if (!isEmptyObject(answer)) return;
  const kept = await account.preference();
  if (!isEqual(kept, { ...kept, ...chosen })) throw new DataError('Preference not updated.');
}
