import { inject } from '@vandrel/framework/injector';
import { RowTool } from '@vandrel/framework/kit/icon-button';
import { useText } from '@vandrel/framework/locale';
import { ZrtMenu } from '@vandrel/zarnet/react/menu';
import { ZrtMenuitem } from '@vandrel/zarnet/react/menuitem';
import { ZrtPopup } from '@vandrel/zarnet/react/popup';
import { observer } from 'mobx-react-lite';
import { type ComponentProps, useEffect, useRef, useState } from 'react';
import { appIds } from '../../shared/app-ids';
import { showPayrollDialog } from '../dialogs/payroll-dialogs';
import { askToRemove } from '../dialogs/removal-dialog';
import type { StatusManager } from '../manager';
import { useManager } from '../manager-context';
import type { PayrollActionName, PayrollInfo } from '../records';
import { actionsOf, changes } from '../rules';
import type { Key } from '../texts/en';

/** The shell's: it finds the clients that staff work for. */
interface InternalClientService {
  openClient(displayId: string, appId: string, from: string): Promise<void>;
}

const run: Record<PayrollActionName, (manager: StatusManager, payroll: PayrollInfo) => void> = {
  GET_MORE: (manager, payroll) => showPayrollDialog('MORE_DETAILS', manager, payroll),
  VIEW_RELATIONSHIPS: (manager, payroll) => showPayrollDialog('COMPANY_RELATIONSHIPS', manager, payroll),
  ADD_HOLD_COMMENT: (manager, payroll) => showPayrollDialog('HOLD_COMMENT', manager, payroll),
  VIEW_HOLD_COMMENT: (manager, payroll) => showPayrollDialog('HOLD_COMMENT', manager, payroll),
  VIEW_COMBINED_PAYROLLS: (manager, payroll) => showPayrollDialog('COMBINED_PAYROLLS', manager, payroll),
  VIEW_WIRE_TRANSFER_INFO: (manager, payroll) => showPayrollDialog('WIRE_TRANSFER_INFO', manager, payroll),
  PUT_ON_HOLD: (manager, payroll) => void manager.putOnReviewHold(payroll),
  REMOVE_HOLD: (manager, payroll) => askToRemove('removeHolds', manager, [payroll]),
  REMOVE_TIME_DELAY: (manager, payroll) => askToRemove('removeTimeDelays', manager, [payroll]),
  // As its own administrators see it.
  GO_TO_QUON: (_manager, { client }) =>
    void inject<InternalClientService>('InternalClientService')
      .openClient(client.accountNumber, appIds.PAYROLL_HTML, 'psm.title' satisfies Key)
      // The page has said why.
      .catch(() => undefined),
};

/** What can be done with one payroll. Of a hundred menus one is opened: the page scrolls without the others. */
export function RowActions({ payroll }: { payroll: PayrollInfo }) {
  const [isWanted, setIsWanted] = useState(false);
  return isWanted ? <ActionsMenu payroll={payroll} /> : <MoreButton payroll={payroll} onClick={() => setIsWanted(true)} />;
}

interface MoreButtonProps extends ComponentProps<'button'> {
  payroll: PayrollInfo;
}

function MoreButton({ payroll, ...button }: MoreButtonProps) {
  const text = useText<Key>();
  return (
    <RowTool {...button} icon="dots-three" label={text('psm.actions', payroll.client.name)} className="psm-more" aria-haspopup="menu" />
  );
}

const ActionsMenu = observer(function ActionsMenu({ payroll }: { payroll: PayrollInfo }) {
  const text = useText<Key>();
  const manager = useManager();
  const popup = useRef<HTMLElementTagNameMap['zrt-popup']>(null);
  const trigger = useRef<HTMLButtonElement>(null);
  // It comes with the press that is meant to open it.
  useEffect(() => void popup.current!.updateComplete.then(() => trigger.current?.click()), []);
  return (
    <ZrtPopup ref={popup} activation="menu" alignment="end">
      <MoreButton ref={trigger} slot="trigger" payroll={payroll} />
      <ZrtMenu>
        {actionsOf(manager.user!, payroll).map((action) => (
          <ZrtMenuitem
            key={action}
            data-close
            disabled={changes.includes(action) && manager.isPending(payroll)}
            onClick={() => run[action](manager, payroll)}
          >
            {text(`psm.action.${action}`)}
          </ZrtMenuitem>
        ))}
      </ZrtMenu>
    </ZrtPopup>
  );
});
