import {
  type DialogHandle,
  type DialogProps,
  IVandrelDialogService,
} from '@vandrel/framework/dialogs';
import { inject } from '@vandrel/framework/injector';
import type { ComponentType } from 'react';
import type { PayrollInfo } from '../records';
import type { StatusManager } from '../status-manager';
import { CombinedPayrollsDialog } from './combined-payrolls-dialog';
import { HoldCommentDialog } from './hold-comment-dialog';
import { MoreDetailsDialog } from './more-details-dialog';
import { RelationshipsDialog } from './relationships-dialog';
import { WireTransferDialog } from './wire-transfer-dialog';

export interface PayrollDialogData {
  manager: StatusManager;
  payroll: PayrollInfo;
}

const dialogs = {
  COMPANY_RELATIONSHIPS: RelationshipsDialog,
  MORE_DETAILS: MoreDetailsDialog,
  HOLD_COMMENT: HoldCommentDialog,
  COMBINED_PAYROLLS: CombinedPayrollsDialog,
  WIRE_TRANSFER_INFO: WireTransferDialog,
} satisfies Record<string, ComponentType<DialogProps<PayrollDialogData>>>;
type PayrollDialogType = keyof typeof dialogs;

let open: DialogHandle<unknown> | undefined;

/** Opens a dialog, and closes the one that is open. */
export function showPayrollDialog(
  type: PayrollDialogType,
  manager: StatusManager,
  payroll: PayrollInfo,
): void {
  open?.close();
  open = inject(IVandrelDialogService).open({
    view: dialogs[type],
    data: { manager, payroll } satisfies PayrollDialogData,
    name: `vandrel.payroll.statusManager.dialog.${type}`,
    width: 560,
    showClose: true,
    closeByEscape: true,
  });
}
