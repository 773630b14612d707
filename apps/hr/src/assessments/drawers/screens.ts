import { type LazyScreen, page } from '@vandrel/framework/manifests';
import type { AssessmentContext } from './assessment-controller';
import type { PeersContext } from './peers-controller';
import type { RevieweeContext } from './reviewee-drawer';
import type { ReviewersContext } from './reviewers-controller';

/** Who says what in a review, and what they have said. */
export const assessmentDrawers: Record<string, LazyScreen> = {
  'vandrel.app.humanresources.drawers.prAssessmentDrawer': page(() => import('./assessment-drawer'), 'AssessmentDrawer'),
  'vandrel.app.humanresources.drawers.prReviewersDrawer': page(() => import('./reviewers-drawer'), 'ReviewersDrawer'),
  'vandrel.app.humanresources.drawers.prAssignReviewerDrawer': page(() => import('./peers-drawer'), 'PeersDrawer'),
  'vandrel.app.humanresources.drawers.prRevieweeDrawer': page(() => import('./reviewee-drawer'), 'RevieweeDrawer'),
};

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    'vandrel.app.humanresources.drawers.prAssessmentDrawer': AssessmentContext;
    'vandrel.app.humanresources.drawers.prReviewersDrawer': ReviewersContext;
    'vandrel.app.humanresources.drawers.prAssignReviewerDrawer': PeersContext;
    'vandrel.app.humanresources.drawers.prRevieweeDrawer': RevieweeContext;
  }
}
