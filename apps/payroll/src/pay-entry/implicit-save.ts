import { inject } from '@vandrel/framework/injector';
import { VandrelMessageConfirmDelete } from '@vandrel/framework/messages';
import { INotificationService } from '@vandrel/framework/notifications';
import { when } from 'mobx';
import { PayrollApplicationConstants } from '../constants';
import type { PayrollCheck } from '../model/payroll-check';
import { CheckUtility } from '../services/check-utility';
import { PayrollState } from '../state/payroll-state';

const { PAYROLL_HEADER_M3_HANDLER_ID: m3HandlerId } = PayrollApplicationConstants;

/**
 * Saves a check automatically when the user moves to another one, if they have chosen this. A
 * refused check isn't sent again until it is corrected.
 */
export class ImplicitSave {
  private readonly state = inject(PayrollState);
  private readonly checkUtility = inject(CheckUtility);
  private readonly askedAbout = new Set<PayrollCheck>();

  saveLeftCheck(check: PayrollCheck): void {
    if (!check.isUIDirty() || check.messages.length > 0) return;
    if (check.isEmptied) void this.askAboutEmpty(check);
    else void this.save(check);
  }

  /**
   * Saves this check, and others that are still unsaved, for example because the service couldn't
   * be reached.
   */
  async save(check: PayrollCheck): Promise<void> {
    if (!this.state.isImplicitSave) return;
    const others = this.state.dirtyChecks.filter(
      (one) => one !== check && one.messages.length === 0 && !one.isEmptied,
    );
    await this.checkUtility.saveChecks([check, ...others], {
      m3HandlerId,
      registerActivityName: 'GridViewControllerSaveCheck',
    });
  }

  /**
   * Asks whether to delete a check without pay. It waits until the user stops typing, because they
   * may already be typing for the next payees.
   */
  private async askAboutEmpty(check: PayrollCheck) {
    if (this.askedAbout.has(check)) return;
    const { state } = this;
    const { key } = state;
    const isSettled = () =>
      !check.isEmptied || check.arrayIndex < 0 || !state.isOpen(key) || !state.isOpenForEntry;
    const name = check.payee.getFullNameV2({ isFirstNameFirst: true });
    const question = new VandrelMessageConfirmDelete(
      undefined,
      'payroll.sheet.emptyText',
      'payroll.sheet.emptyHeader',
      name,
    );
    this.askedAbout.add(check);
    const asked = inject(INotificationService).displaySingleMessage({
      message: question,
      options: { isUnasked: true },
    });
    const stop = when(isSettled, () => asked.close());
    const { value } = await asked;
    stop();
    this.askedAbout.delete(check);
    if (isSettled()) return;
    if (value === VandrelMessageConfirmDelete.DELETE)
      await this.checkUtility.deletePayPeriodCheck(check, m3HandlerId);
    else await this.save(check);
  }
}
