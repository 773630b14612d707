import { type ApprovalRule, approverTypes } from '@vandrel/company/approvals';
import { codeText } from '@vandrel/framework/locale';

export const approverText = ({ approverType, approver }: ApprovalRule): string =>
  (approverType === approverTypes.person && approver?.name) || codeText('approvals.rule.approver.', approverType);
export const changesByText = ({ changesBy }: ApprovalRule): string => codeText('approvals.rule.changesBy.', changesBy);
export const typesText = ({ changeTypes = [] }: Partial<ApprovalRule>): string =>
  changeTypes.map((type) => codeText('approvals.type.', type)).join(', ');
