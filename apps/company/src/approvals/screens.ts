import { type LazyScreen, lazyScreen, openToLinks } from '@vandrel/framework/manifests';
import type { ApprovalRequestDrawerContext } from './requests/request-drawer';
import type { RuleDrawerContext } from './rules/rule-drawer';

const rule = lazyScreen(() => import('./rules/rule-drawer'), 'RuleDrawer');

export const approvalDrawers: Record<string, LazyScreen> = {
  'vandrel.app.approvals.drawers.requestDrawer': lazyScreen(
    () => import('./requests/request-drawer'),
    'RequestDrawer',
  ),
  // Only users who can see the rules get a button for this drawer, so it checks no rights.
  'vandrel.app.approvals.drawers.approvalRulesSummaryDrawer': lazyScreen(
    () => import('./rules/rules-drawer'),
    'RulesDrawer',
  ),
  'vandrel.app.approvals.drawers.ruleDetailDrawer': rule,
  'vandrel.app.approvals.drawers.addApprovalRulesDrawer': rule,
  'vandrel.app.company.drawers.companyLinkRequestDrawer': openToLinks(
    lazyScreen(() => import('./access/access-drawer'), 'AccessDrawer'),
  ),
};

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    'vandrel.app.approvals.drawers.requestDrawer': ApprovalRequestDrawerContext;
    'vandrel.app.approvals.drawers.approvalRulesSummaryDrawer': Record<never, never>;
    'vandrel.app.approvals.drawers.ruleDetailDrawer': RuleDrawerContext;
    'vandrel.app.approvals.drawers.addApprovalRulesDrawer': Record<never, never>;
    /** For users who request access to another company. */
    'vandrel.app.company.drawers.companyLinkRequestDrawer': Record<never, never>;
  }
}
