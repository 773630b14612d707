import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { Logger } from '@vandrel/framework/logger';
import { VandrelMessage } from '@vandrel/framework/messages';
import { INotificationService } from '@vandrel/framework/notifications';
import type { OnsitePrintFlags } from '@vandrel/payroll/records';
import { runInAction, when } from 'mobx';
import { OnsitePrintFlagsService } from '../data/pay-entry-services';
import { hasOnsiteChecks } from '../services/products';
import { PayrollState } from '../state/payroll-state';
import type { Key } from './texts/en';

const logger = Logger.get('vandrel.app.payroll.payEntry');
const message = 'qel.payroll.app.unFlaggedChecksDialog.message';

/** Says which kinds of checks nobody has marked to be printed by the company; nothing when there are none. */
export function unflaggedChecksText(flags: OnsitePrintFlags, text: (key: Key, args?: readonly unknown[]) => string): string | undefined {
  const isNegotiableOnly = flags.negotiableOnlyFlag;
  const counts = {
    regular: isNegotiableOnly ? flags.unFlaggedWorkerNegotiableRegularChecksCount : flags.unFlaggedWorkerRegularChecksCount,
    preCalc: isNegotiableOnly ? flags.unFlaggedWorkerNegotiablePreCalcChecksCount : flags.unFlaggedWorkerPreCalcChecksCount,
    vendor: flags.unFlaggedVendorChecksCount,
  };
  const kinds = (['regular', 'preCalc', 'vendor'] as const).filter((kind) => counts[kind]).map((kind) => text(`${message}.${kind}`));
  if (kinds.length === 0) return undefined;
  const listed = [kinds.slice(0, -1).join(', '), kinds.at(-1)].filter(Boolean).join(` ${text(`${message}.and`)} `);
  const [which, note] = isNegotiableOnly
    ? ([`${message}.negotiableOnlyChecks`, `${message}.negotiableOnly.note`] as const)
    : ([`${message}.allChecks`, `${message}.allChecks.note`] as const);
  return `${text(which, [listed, text(`${message}.checks`)])} ${text(note)}`;
}

/** Once for each payroll that is opened, to those who print its checks. Resolves as soon as there is a message, or none to come. */
export async function tellOfUnflaggedChecks(state = inject(PayrollState)): Promise<void> {
  const { client, key, selectedPayPeriod: payPeriod, payrollSecurity: security } = state;
  const hasClosed = () => !state.isOpen(key);
  const mayPrint = security?.printChecksOnsitePermissions.visible && hasOnsiteChecks();
  if (!client || !payPeriod || !mayPrint || !state.isOpenForEntry || state.unflaggedChecksMessageActive) return;
  try {
    const flags = await inject(OnsitePrintFlagsService).getFlagsForPayPeriod(client.displayId, payPeriod);
    const text = unflaggedChecksText(flags, inject(LocaleService).text);
    if (!text || hasClosed() || !state.isOpenForEntry || state.unflaggedChecksMessageActive) return;
    runInAction(() => {
      state.unflaggedChecksMessageActive = true;
    });
    const notice = inject(INotificationService).displaySingleMessage({
      message: new VandrelMessage(undefined, text, 'INFORMATION', [], message),
      options: { isUnasked: true },
    });
    const stop = when(hasClosed, () => notice.close());
    void notice.then(stop);
  } catch (error) {
    logger.error('Unable to mark the checks as loaded: ', error);
  }
}
