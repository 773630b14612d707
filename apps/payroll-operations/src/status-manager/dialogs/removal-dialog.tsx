import { type DialogProps, IVandrelDialogService } from '@vandrel/framework/dialogs';
import { inject } from '@vandrel/framework/injector';
import { useText } from '@vandrel/framework/locale';
import { useState } from 'react';
import type { StatusManager } from '../manager';
import { countOfRemoved, type Removal } from '../operations';
import type { PayrollInfo } from '../records';
import type { Key } from '../texts/en';
import { WarningMessageDialog } from './warning-message-dialog';

interface RemovalData {
  removal: Removal;
  manager: StatusManager;
  payrolls: readonly PayrollInfo[];
}

/** Money goes out after it. */
export function askToRemove(removal: Removal, manager: StatusManager, payrolls: readonly PayrollInfo[]): void {
  const data: RemovalData = { removal, manager, payrolls };
  inject(IVandrelDialogService).open({ view: RemovalDialog, data, variant: 'warning', closeByEscape: true });
}

function RemovalDialog({ data: { removal, manager, payrolls }, hide }: DialogProps<RemovalData>) {
  const text = useText<Key>();
  const [isLoading, setIsLoading] = useState(false);
  const confirm = async () => {
    setIsLoading(true);
    try {
      await manager.remove(removal, payrolls);
      hide();
    } catch {
      // The dialog says so, and offers another try.
      setIsLoading(false);
    }
  };
  const count = countOfRemoved(removal, payrolls);
  const title = count === 1 ? text(`psm.${removal}.title`, payrolls[0]!.client.name) : text(`psm.${removal}.titleMany`, count);
  return (
    <WarningMessageDialog
      title={title}
      message={text(`psm.${removal}.text`)}
      failureMessage={text('psm.notRemoved')}
      isLoading={isLoading}
      onConfirm={() => void confirm()}
      onCancel={() => hide()}
    />
  );
}
