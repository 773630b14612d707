import { closedToLinks, type LazyScreen, page } from '@vandrel/framework/manifests';
import type { PostJobContext } from './post-drawer';
import type { CandidatesContext } from './views';

export const jobDrawers: Record<string, LazyScreen> = {
  'vandrel.app.humanresources.drawers.pjPostedJobsDrawer': page(() => import('./views').then(({ PostedJobsDrawer }) => PostedJobsDrawer)),
  'vandrel.app.humanresources.drawers.pjCandidateJobsDrawer': closedToLinks(
    page(() => import('./views').then(({ CandidatesDrawer }) => CandidatesDrawer)),
  ),
  'vandrel.app.humanresources.drawers.pjPostingJobDrawer': closedToLinks(
    page(() => import('./post-drawer').then(({ PostJobDrawer }) => PostJobDrawer)),
  ),
};

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    'vandrel.app.humanresources.drawers.pjPostedJobsDrawer': undefined;
    'vandrel.app.humanresources.drawers.pjCandidateJobsDrawer': CandidatesContext;
    'vandrel.app.humanresources.drawers.pjPostingJobDrawer': PostJobContext;
  }
}
