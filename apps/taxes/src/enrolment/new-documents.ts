import { agreedTo } from '@vandrel/framework/notifications';
import type { FiskonEnrolment } from '../shared/agency-records';
import { ids } from './ids';
import type { Key } from './texts/en';

/**
 * Asks before a change that replaces existing documents. Returns true if there are none or the user
 * agrees.
 */
export async function agreedToNewDocuments(
  { envelopes = [] }: FiskonEnrolment,
  about: 'forms' | 'signatory',
): Promise<boolean> {
  if (envelopes.length === 0) return true;
  return agreedTo({
    header: `taxes.payments.${about}.change` satisfies Key,
    text: `taxes.payments.${about}.changeText` satisfies Key,
    yes: 'taxes.payments.signatory.changeYes',
    id: about === 'forms' ? ids.changeForms : ids.changeSignatory,
  });
}
