import { ensureDeleted } from '@vandrel/framework/answers';
import { agreedTo } from '@vandrel/framework/notifications';
import type { Key } from '../texts/en';
import { asEndedYesterday, type Charge, dateStatusOf } from './charge-form';

/** Before nothing can be charged to something any more. */
export const agreedToEnd = (header: Key, text: Key, name: string): Promise<boolean> =>
  agreedTo({ header, text, args: name, yes: 'company.charge.end' });

/** `read` resolves with what the company has by now. */
export async function endCharge<C extends Charge>(read: () => Promise<C>, save: (ended: C) => Promise<unknown>): Promise<void> {
  await ensureDeleted(save(asEndedYesterday(await read())), async () => dateStatusOf(await read()) !== 'ended');
}
