import { type LazyScreen, openToLinks, page } from '@vandrel/framework/manifests';
import type { RequestContext } from './requests/request-drawer';
import type { RuleContext } from './rules/rule-drawer';

const rule = page(() => import('./rules/rule-drawer'), 'RuleDrawer');

/** What waits for somebody's word, and by which rules. */
export const approvalDrawers: Record<string, LazyScreen> = {
  'vandrel.app.approvals.drawers.requestDrawer': page(() => import('./requests/request-drawer'), 'RequestDrawer'),
  // Whoever offers it knows that the user may see them.
  'vandrel.app.approvals.drawers.approvalRulesSummaryDrawer': page(() => import('./rules/rules-drawer'), 'RulesDrawer'),
  'vandrel.app.approvals.drawers.ruleDetailDrawer': rule,
  'vandrel.app.approvals.drawers.addApprovalRulesDrawer': rule,
  'vandrel.app.company.drawers.companyLinkRequestDrawer': openToLinks(page(() => import('./access/access-drawer'), 'AccessDrawer')),
};

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    'vandrel.app.approvals.drawers.requestDrawer': RequestContext;
    'vandrel.app.approvals.drawers.approvalRulesSummaryDrawer': Record<never, never>;
    'vandrel.app.approvals.drawers.ruleDetailDrawer': RuleContext;
    'vandrel.app.approvals.drawers.addApprovalRulesDrawer': Record<never, never>;
    /** Of whoever wishes to work for another company. */
    'vandrel.app.company.drawers.companyLinkRequestDrawer': Record<never, never>;
  }
}
