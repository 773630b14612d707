import { ensureDeleted } from '@vandrel/framework/answers';
import { agreedTo } from '@vandrel/framework/notifications';
import type { Key } from '../texts/en';
import { asEndedYesterday, dateStatusOf, type JobOrAssignment } from './job-or-assignment-form';

/** Asks before a record ends and no pay can be charged to it any more. */
export const agreedToEnd = (header: Key, text: Key, name: string): Promise<boolean> =>
  agreedTo({ header, text, args: name, yes: 'company.charge.end' });

/** Ends a job or labor assignment. `read` loads its current version. */
export async function endJobOrAssignment<C extends JobOrAssignment>(
  read: () => Promise<C>,
  save: (ended: C) => Promise<unknown>,
): Promise<void> {
  const record = await read();
  const hasNotEnded = async () => {
    const now = await read();
    return dateStatusOf(now) !== 'ended';
  };
  await ensureDeleted(save(asEndedYesterday(record)), hasNotEnded);
}
