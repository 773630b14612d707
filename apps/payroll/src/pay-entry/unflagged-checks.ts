import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { Logger } from '@vandrel/framework/logger';
import type { OnsitePrintFlags } from '@vandrel/payroll/records';
import { OnsitePrintFlagsService } from '../services/pay-entry-services';
import { hasOnsiteChecks } from '../services/products';
import { PayrollState } from '../state/payroll-state';
import type { Key } from './texts/en';

const logger = Logger.get('vandrel.app.payroll.payEntry');
const message = 'qel.payroll.app.unFlaggedChecksDialog.message';

/**
 * Returns a text with the kinds of checks that the company could print on site, but hasn't
 * selected. Undefined if there are none.
 */
export function unflaggedChecksText(
  flags: OnsitePrintFlags,
  text: (key: Key, args?: readonly unknown[]) => string,
): string | undefined {
  const isNegotiableOnly = flags.negotiableOnlyFlag;
  const counts = {
    regular: isNegotiableOnly
      ? flags.unFlaggedWorkerNegotiableRegularChecksCount
      : flags.unFlaggedWorkerRegularChecksCount,
    preCalc: isNegotiableOnly
      ? flags.unFlaggedWorkerNegotiablePreCalcChecksCount
      : flags.unFlaggedWorkerPreCalcChecksCount,
    vendor: flags.unFlaggedVendorChecksCount,
  };
  const kinds = (['regular', 'preCalc', 'vendor'] as const).filter((kind) => counts[kind]);
  const names = kinds.map((kind) => text(`${message}.${kind}`));
  const last = names.pop();
  if (last === undefined) return undefined;
  const listed = names.length > 0 ? `${names.join(', ')} ${text(`${message}.and`)} ${last}` : last;
  return text(isNegotiableOnly ? `${message}.negotiableOnlyChecks` : `${message}.allChecks`, [
    listed,
  ]);
}

/**
 * Loads this text for users who may print checks. A failure is only logged, because the text isn't
 * essential.
 */
export async function loadUnflaggedChecksText(): Promise<string | undefined> {
  const state = inject(PayrollState);
  const { client, selectedPayPeriod: payPeriod, payrollSecurity: security } = state;
  const mayPrint = security?.printChecksOnsitePermissions.visible && hasOnsiteChecks();
  if (
    !client ||
    !payPeriod ||
    !mayPrint ||
    !state.isOpenForEntry ||
    state.userClosedUnflaggedChecks
  )
    return undefined;
  try {
    const flags = await inject(OnsitePrintFlagsService).getFlagsForPayPeriod(
      client.displayId,
      payPeriod,
    );
    return unflaggedChecksText(flags, inject(LocaleService).text);
  } catch (error) {
    logger.error('Who prints the checks is not known: ', error);
    return undefined;
  }
}
