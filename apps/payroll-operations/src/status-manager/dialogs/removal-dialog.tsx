import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { useDates } from '@vandrel/framework/kit/dates';
import { useText } from '@vandrel/framework/locale';
import { compact } from 'es-toolkit';
import { useState } from 'react';
import { holdReasonText } from '../grid/cells';
import { type Removal, removedFrom } from '../operations';
import type { PayrollInfo } from '../records';
import type { StatusManager } from '../status-manager';
import type { Key } from '../texts/en';
import { WarningMessageDialog } from './warning-message-dialog';

interface RemovalData {
  removal: Removal;
  manager: StatusManager;
  payrolls: readonly PayrollInfo[];
}

/** Asks before holds or time delays are removed, as the payrolls' money can be sent after that. */
export function openRemovalDialog(
  removal: Removal,
  manager: StatusManager,
  payrolls: readonly PayrollInfo[],
): void {
  const data: RemovalData = { removal, manager, payrolls };
  void openDialog(RemovalDialog, data, { variant: 'warning' });
}

function RemovalDialog({ data: { removal, manager, payrolls }, hide }: DialogProps<RemovalData>) {
  const text = useText<Key>();
  const dates = useDates();
  const [isLoading, setIsLoading] = useState(false);
  const confirm = async () => {
    setIsLoading(true);
    try {
      await manager.removeFromPayrolls(removal, payrolls);
      hide();
    } catch {
      // The dialog shows the error, and the user can try again.
      setIsLoading(false);
    }
  };
  const affectedPayrolls = removedFrom(removal, payrolls);
  const [first] = affectedPayrolls;
  const title =
    affectedPayrolls.length === 1
      ? text(`psm.${removal}.title`, first!.client.name)
      : text(`psm.${removal}.titleMany`, affectedPayrolls.length);
  const detailOf = (payroll: PayrollInfo) =>
    removal === 'removeHolds' ? holdReasonText(payroll) : dates.day(payroll.payPeriodCheckDate);
  return (
    <WarningMessageDialog
      title={title}
      message={text(`psm.${removal}.text`)}
      failureMessage={text('psm.notRemoved')}
      isLoading={isLoading}
      onConfirm={() => void confirm()}
      onCancel={() => hide()}
    >
      {/* biome-ignore lint/a11y/noNoninteractiveTabindex: it scrolls. */}
      <section className="psm-removed" aria-label={title} tabIndex={0}>
        <ul>
          {affectedPayrolls.map((payroll) => (
            <li key={payroll.uiId}>
              {compact([payroll.client.name, detailOf(payroll)]).join(' · ')}
            </li>
          ))}
        </ul>
      </section>
    </WarningMessageDialog>
  );
}
