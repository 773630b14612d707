import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { showPayrollDialog } from '../dialogs/payroll-dialogs';
import type { PayrollInfo } from '../records';
import { commentAction } from '../rules';
import { useStatusManager } from '../status-manager-context';
import type { Key } from '../texts/en';
import { holdReasonText } from './cells';

export const HoldCell = ({ row }: { row: PayrollInfo }) =>
  row.hold && <span className="psm-hold">{holdReasonText(row)}</span>;

export const HoldCommentCell = observer(function HoldCommentCell({ row }: { row: PayrollInfo }) {
  const text = useText<Key>();
  const manager = useStatusManager();
  const action = commentAction(manager.user!, row);
  if (!action) return null;
  const hasComment = action === 'VIEW';
  return (
    <button
      type="button"
      className="zrt-link"
      aria-label={text(hasComment ? 'psm.viewComment' : 'psm.addComment', row.client.name)}
      disabled={!hasComment && manager.isPending(row)}
      onClick={() => showPayrollDialog('HOLD_COMMENT', manager, row)}
    >
      {text(hasComment ? 'psm.view' : 'psm.add')}
    </button>
  );
});
