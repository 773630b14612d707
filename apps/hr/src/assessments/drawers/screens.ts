import { type LazyScreen, lazyScreen } from '@vandrel/framework/manifests';
import type { AssessmentDrawerContext } from './assessment-controller';
import type { PeersDrawerContext } from './peers-controller';
import type { RevieweeDrawerContext } from './reviewee-drawer';
import type { ReviewersDrawerContext } from './reviewers-controller';

export const assessmentDrawers: Record<string, LazyScreen> = {
  'vandrel.app.humanresources.drawers.prAssessmentDrawer': lazyScreen(
    () => import('./assessment-drawer'),
    'AssessmentDrawer',
  ),
  'vandrel.app.humanresources.drawers.prReviewersDrawer': lazyScreen(
    () => import('./reviewers-drawer'),
    'ReviewersDrawer',
  ),
  'vandrel.app.humanresources.drawers.prAssignReviewerDrawer': lazyScreen(
    () => import('./peers-drawer'),
    'PeersDrawer',
  ),
  'vandrel.app.humanresources.drawers.prRevieweeDrawer': lazyScreen(
    () => import('./reviewee-drawer'),
    'RevieweeDrawer',
  ),
};

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    'vandrel.app.humanresources.drawers.prAssessmentDrawer': AssessmentDrawerContext;
    'vandrel.app.humanresources.drawers.prReviewersDrawer': ReviewersDrawerContext;
    'vandrel.app.humanresources.drawers.prAssignReviewerDrawer': PeersDrawerContext;
    'vandrel.app.humanresources.drawers.prRevieweeDrawer': RevieweeDrawerContext;
  }
}
