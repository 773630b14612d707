import type { CalendarDate } from '@vandrel/framework/calendar-date';
import { type DialogHandle, IVandrelDialogService } from '@vandrel/framework/dialogs';
import { UserCancellationError } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import type { ClientPayComponent } from '@vandrel/payroll/records';
import {
  type DisabilityPayChoice,
  type DisabilityPayData,
  DisabilityPayDialog,
  OK_CLOSE,
} from './disability-pay-dialog';

export class PayrollDialogService {
  static readonly registeredName = 'PayrollDialogService';
  private readonly dialogs = inject(IVandrelDialogService);

  /**
   * Resolves with the new pay item. The promise also has the dialog, so that the caller can close
   * it.
   */
  openDisabilityPayItemDialog(
    clientId: string,
    allTimePcs: readonly ClientPayComponent[],
    isPayrollCenter: boolean,
    isFromSummary: boolean,
    checkDate?: CalendarDate,
  ): Promise<ClientPayComponent> & { dialog: DialogHandle<DisabilityPayChoice> } {
    const data: DisabilityPayData = {
      clientId,
      allTimePcs,
      isPayrollCenter,
      isFromSummary,
      checkDate,
    };
    const dialog = this.dialogs.open<DisabilityPayChoice>({
      view: DisabilityPayDialog,
      data,
      name: 'addDisabilityPayItem',
      width: 440,
      closeByEscape: true,
    });
    const newPayItem = dialog.closePromise.then(({ value }) => {
      if (value?.action === OK_CLOSE) return value.newClientPayComponent;
      if (data.runningRequest) return data.runningRequest;
      throw new UserCancellationError('User selected to cancel', { severity: 'NONE' });
    });
    return Object.assign(newPayItem, { dialog });
  }
}
