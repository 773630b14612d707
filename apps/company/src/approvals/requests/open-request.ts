import type { ApprovalRequest } from '@vandrel/company/approvals';
import { openDrawer } from '@vandrel/framework/drawers';
import { approvalAnalytics } from '../approval-analytics';

export function openRequest(request: ApprovalRequest): void {
  approvalAnalytics.open(request.changeType);
  openDrawer('vandrel.app.approvals.drawers.requestDrawer', { request });
}
