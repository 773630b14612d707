import type { ApprovalRequest } from '@vandrel/company/approvals';
import { openDrawer } from '@vandrel/framework/drawers';
import { approvalReports } from '../approval-analytics';

export function openRequest(request: ApprovalRequest): void {
  approvalReports.open(request.changeType);
  openDrawer('vandrel.app.approvals.drawers.requestDrawer', { request });
}
