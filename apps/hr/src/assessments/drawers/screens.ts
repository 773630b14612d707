import { closedToLinks, type LazyScreen, page } from '@vandrel/framework/manifests';
import type { AssessmentContext } from './assessment-controller';
import type { PeersContext } from './peers-controller';
import type { RevieweeContext } from './reviewee-drawer';
import type { ReviewersContext } from './reviewers-controller';

/** Who says what in a review, and what they have said. */
export const assessmentDrawers: Record<string, LazyScreen> = {
  'vandrel.app.humanresources.drawers.prAssessmentDrawer': closedToLinks(
    page(() => import('./assessment-drawer').then(({ AssessmentDrawer }) => AssessmentDrawer)),
  ),
  'vandrel.app.humanresources.drawers.prReviewersDrawer': closedToLinks(
    page(() => import('./reviewers-drawer').then(({ ReviewersDrawer }) => ReviewersDrawer)),
  ),
  'vandrel.app.humanresources.drawers.prAssignReviewerDrawer': closedToLinks(
    page(() => import('./peers-drawer').then(({ PeersDrawer }) => PeersDrawer)),
  ),
  'vandrel.app.humanresources.drawers.prRevieweeDrawer': closedToLinks(
    page(() => import('./reviewee-drawer').then(({ RevieweeDrawer }) => RevieweeDrawer)),
  ),
};

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    'vandrel.app.humanresources.drawers.prAssessmentDrawer': AssessmentContext;
    'vandrel.app.humanresources.drawers.prReviewersDrawer': ReviewersContext;
    'vandrel.app.humanresources.drawers.prAssignReviewerDrawer': PeersContext;
    'vandrel.app.humanresources.drawers.prRevieweeDrawer': RevieweeContext;
  }
}
