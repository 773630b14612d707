import { type LazyScreen, lazyScreen, openToLinks } from '@vandrel/framework/manifests';
import type { ApprovalRequestDrawerContext } from './requests/request-drawer';
import type { RuleDrawerContext } from './rules/rule-drawer';

const rule = lazyScreen(() => import('./rules/rule-drawer'), 'RuleDrawer');

/** What waits for somebody's word, and by which rules. */
export const approvalDrawers: Record<string, LazyScreen> = {
  'vandrel.app.approvals.drawers.requestDrawer': lazyScreen(() => import('./requests/request-drawer'), 'RequestDrawer'),
  // Whoever offers it knows that the user may see them.
  'vandrel.app.approvals.drawers.approvalRulesSummaryDrawer': lazyScreen(() => import('./rules/rules-drawer'), 'RulesDrawer'),
  'vandrel.app.approvals.drawers.ruleDetailDrawer': rule,
  'vandrel.app.approvals.drawers.addApprovalRulesDrawer': rule,
  'vandrel.app.company.drawers.companyLinkRequestDrawer': openToLinks(lazyScreen(() => import('./access/access-drawer'), 'AccessDrawer')),
};

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    'vandrel.app.approvals.drawers.requestDrawer': ApprovalRequestDrawerContext;
    'vandrel.app.approvals.drawers.approvalRulesSummaryDrawer': Record<never, never>;
    'vandrel.app.approvals.drawers.ruleDetailDrawer': RuleDrawerContext;
    'vandrel.app.approvals.drawers.addApprovalRulesDrawer': Record<never, never>;
    /** Of whoever wishes to work for another company. */
    'vandrel.app.company.drawers.companyLinkRequestDrawer': Record<never, never>;
  }
}
