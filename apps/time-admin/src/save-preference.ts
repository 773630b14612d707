import { DataError } from '@vandrel/framework/errors';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import type { TimeAccount } from '@vandrel/time/account';
import type { TimePreference } from '@vandrel/time/records';
import { isEmptyObject, isEqual } from 'es-toolkit';

/**
 * Saves display preferences. If the response is empty or lost, this loads the preferences to see
 * whether they were saved.
 */
export async function savePreference(
  account: TimeAccount,
  changes: Partial<TimePreference>,
): Promise<void> {
  const isSaved = async () => {
    account.forget('preference');
    const storedPreference = await account.preference();
    return isEqual(storedPreference, { ...storedPreference, ...changes });
  };
  const send = async () => {
    const answer = await account.call('EMPLOYEE.USER_PREFERENCE.UPDATE_USER_PREFERENCE', {
      UserPreference: changes,
    });
    if (!isEmptyObject(answer)) return;
    const wasSaved = await isSaved();
    if (!wasSaved) throw new DataError('Preference not updated.');
  };
  await new IdempotentRequest().send(send, isSaved);
  account.forget('preference');
}
