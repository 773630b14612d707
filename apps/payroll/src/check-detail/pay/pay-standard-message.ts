import { VandrelMessage } from '@vandrel/framework/messages';
import type { Key } from './texts/en';

const question = (text: Key, no: Key) =>
  new VandrelMessage(
    undefined,
    text,
    'WARNING',
    [
      { actionId: 'NO', actionName: no, isDefault: false },
      { actionId: 'YES', actionName: 'payroll.pay.standard.yes', isDefault: true },
    ],
    'payroll.pay.standard.header' satisfies Key,
  );

/** Asks before standard pay takes the place of what somebody has entered and not saved. */
export const unsavedPayQuestion = question('payroll.pay.standard.text', 'payroll.pay.standard.no');
/** … of a bonus that is saved. */
export const extraPayQuestion = question('payroll.pay.standard.extraText', 'payroll.pay.standard.hiddenNo');
/** … of what others have entered, where the user may not see it. */
export const hiddenPayQuestion = question('payroll.pay.standard.hiddenText', 'payroll.pay.standard.hiddenNo');
