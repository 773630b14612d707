import { inject } from '@vandrel/framework/injector';
import { QelRowMenu } from '@vandrel/framework/kit/row-menu';
import { useText } from '@vandrel/framework/locale';
import { appIds } from '../../shared/app-ids';
import { showPayrollDialog } from '../dialogs/payroll-dialogs';
import { openRemovalDialog } from '../dialogs/removal-dialog';
import type { PayrollActionName, PayrollInfo } from '../records';
import { actionsOf, changingActions } from '../rules';
import type { StatusManager } from '../status-manager';
import { useStatusManager } from '../status-manager-context';
import type { Key } from '../texts/en';

/** A service of the shell. It opens a company that staff work for. */
interface InternalClientService {
  openClient(displayId: string, appId: string, from: string): Promise<void>;
}

type ActionHandler = (manager: StatusManager, payroll: PayrollInfo) => void;

const actionHandlers: Record<PayrollActionName, ActionHandler> = {
  GET_MORE: (manager, payroll) => showPayrollDialog('MORE_DETAILS', manager, payroll),
  VIEW_RELATIONSHIPS: (manager, payroll) =>
    showPayrollDialog('COMPANY_RELATIONSHIPS', manager, payroll),
  ADD_HOLD_COMMENT: (manager, payroll) => showPayrollDialog('HOLD_COMMENT', manager, payroll),
  VIEW_HOLD_COMMENT: (manager, payroll) => showPayrollDialog('HOLD_COMMENT', manager, payroll),
  VIEW_COMBINED_PAYROLLS: (manager, payroll) =>
    showPayrollDialog('COMBINED_PAYROLLS', manager, payroll),
  VIEW_WIRE_TRANSFER_INFO: (manager, payroll) =>
    showPayrollDialog('WIRE_TRANSFER_INFO', manager, payroll),
  PUT_ON_HOLD: (manager, payroll) => void manager.putOnReviewHold(payroll),
  REMOVE_HOLD: (manager, payroll) => openRemovalDialog('removeHolds', manager, [payroll]),
  REMOVE_TIME_DELAY: (manager, payroll) =>
    openRemovalDialog('removeTimeDelays', manager, [payroll]),
  // Opens payroll in the way that the company's own administrators see it.
  GO_TO_QUON: (_manager, { client }) =>
    void inject<InternalClientService>('InternalClientService')
      .openClient(client.accountNumber, appIds.PAYROLL_HTML, 'psm.title' satisfies Key)
      // The page has already shown the error to the user.
      .catch(() => undefined),
};

export function RowActions({ payroll }: { payroll: PayrollInfo }) {
  const text = useText<Key>();
  const manager = useStatusManager();
  const options = () =>
    actionsOf(manager.user!, payroll).map((action) => ({
      text: `psm.action.${action}`,
      disabled: changingActions.includes(action) && manager.isPending(payroll),
      onClick: () => actionHandlers[action](manager, payroll),
    }));
  return (
    <QelRowMenu
      label={text('psm.actions', payroll.client.name)}
      className="psm-more"
      options={options}
    />
  );
}
