import { isQuiet } from '@vandrel/framework/errors';
import { QelFlyout, QelFlyoutRow } from '@vandrel/framework/kit/flyout';
import { isSwitchedOn } from '@vandrel/framework/switches';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import type { PayrollEntryViewComponentMixin } from './payroll-entry-view-component-mixin';
import type { Key } from './texts/en';

const autoId = 'vandrel.app.payroll.payrollEntry.menu';

interface PayrollMenuProps {
  layout: PayrollEntryViewComponentMixin;
  /** Menu items of this layout. */
  children?: ReactNode;
}

/** The menu for the whole payroll. Its items open drawers. Unsaved pay is settled first. */
export const PayrollMenu = observer(function PayrollMenu({ layout, children }: PayrollMenuProps) {
  const { drawers, payrollState } = layout;
  const settleAndOpen = async (openDrawer: () => Promise<void>) => {
    try {
      await layout.checkUtility.navigateCheck();
      await openDrawer();
    } catch (reason) {
      // A quiet error means that the user chose to stay.
      if (!isQuiet(reason)) throw reason;
    }
  };
  const workers = layout.foundPayees.filter((payee) => !payee.isVendor);
  /** Pays all payees that match, on all pages. An empty list of keys means everybody. */
  const payAll = () => {
    const isEverybody = !layout.isFiltered && isSwitchedOn('PAYROLL_PAY_ALL_NO_PK_REQUEST');
    const workerPK = isEverybody ? [] : workers.map(({ id }) => id);
    return drawers.openPayAllDrawer({
      workerPK,
      payPeriod: payrollState.selectedPayPeriod!,
      gridLayout: layout.gridLayout,
    });
  };
  const menuRow = (
    name: 'addPayees' | 'payAll' | 'moreOptions',
    openDrawer: () => Promise<void>,
  ) => (
    <QelFlyoutRow
      autoId={`${autoId}.${name}`}
      text={`payroll.entry.menu.${name}` satisfies Key}
      onClick={() => void settleAndOpen(openDrawer)}
    />
  );
  return (
    <QelFlyout autoId={autoId} header="payroll.entry.menu" launcher="payroll.entry.menu">
      {children}
      {payrollState.isOpenForEntry && menuRow('addPayees', () => drawers.openAddPayeesDrawer())}
      {payrollState.isOpenForEntry && workers.length > 0 && menuRow('payAll', payAll)}
      {menuRow('moreOptions', () => drawers.openMoreOptionsDrawer())}
    </QelFlyout>
  );
});
