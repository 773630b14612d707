import type { ApprovalRequest } from '@vandrel/company/approvals';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { codeText } from '@vandrel/framework/locale';

const looks: Partial<Record<string, string>> = { APPROVED: 'SUCCESS', DECLINED: 'ERROR' };

export function RequestStatusCell({ row: { status } }: { row: ApprovalRequest }) {
  return (
    <QelStatusIndicator
      statusType={looks[status ?? '']}
      text={codeText('approvals.status.', status)}
    />
  );
}
