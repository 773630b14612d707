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

/** Asks before standard pay replaces unsaved entries. */
export const unsavedPayQuestion = question('payroll.pay.standard.text', 'payroll.pay.standard.no');
/** Asks before standard pay replaces a saved bonus. */
export const extraPayQuestion = question(
  'payroll.pay.standard.extraText',
  'payroll.pay.standard.hiddenNo',
);
/** Asks before standard pay replaces saved entries that the user may not see. */
export const hiddenPayQuestion = question(
  'payroll.pay.standard.hiddenText',
  'payroll.pay.standard.hiddenNo',
);
