import { VandrelMessage } from '@vandrel/framework/messages';
import type { Key } from './texts/en';

/** Asks before standard pay takes the place of what somebody has entered and not saved. */
export const payStandardQuestion = new VandrelMessage(
  undefined,
  'payroll.pay.standard.text' satisfies Key,
  'WARNING',
  [
    { actionId: 'NO', actionName: 'payroll.pay.standard.no' satisfies Key, isDefault: false },
    { actionId: 'YES', actionName: 'payroll.pay.standard.yes' satisfies Key, isDefault: true },
  ],
  'payroll.pay.standard.header' satisfies Key,
);
