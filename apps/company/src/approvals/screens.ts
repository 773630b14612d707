import { closedToLinks, type LazyScreen, page } from '@vandrel/framework/manifests';
import type { RequestContext } from './requests/request-drawer';
import type { RuleContext } from './rules/rule-drawer';

const rule = closedToLinks(page(() => import('./rules/rule-drawer').then(({ RuleDrawer }) => RuleDrawer)));

/** What waits for somebody's word, and by which rules. */
export const approvalDrawers: Record<string, LazyScreen> = {
  'vandrel.app.approvals.drawers.requestDrawer': closedToLinks(
    page(() => import('./requests/request-drawer').then(({ RequestDrawer }) => RequestDrawer)),
  ),
  // Whoever offers it knows that the user may see them.
  'vandrel.app.approvals.drawers.approvalRulesSummaryDrawer': closedToLinks(
    page(() => import('./rules/rules-drawer').then(({ RulesDrawer }) => RulesDrawer)),
  ),
  'vandrel.app.approvals.drawers.ruleDetailDrawer': rule,
  'vandrel.app.approvals.drawers.addApprovalRulesDrawer': rule,
  'vandrel.app.company.drawers.companyLinkRequestDrawer': page(() =>
    import('./access/access-drawer').then(({ AccessDrawer }) => AccessDrawer),
  ),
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
