import { agreedTo } from '@vandrel/framework/notifications';
import type { Key } from '../texts/en';

/** Before nothing can be charged to something any more. */
export const agreedToEnd = (header: Key, text: Key, name: string): Promise<boolean> =>
  agreedTo({ header, text, args: name, yes: 'company.charge.end' satisfies Key });
