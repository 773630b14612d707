import { type LazyScreen, openToLinks, page } from '@vandrel/framework/manifests';
import type { PostJobContext } from './post-drawer';
import type { CandidatesContext } from './views';

export const jobDrawers: Record<string, LazyScreen> = {
  'vandrel.app.humanresources.drawers.pjPostedJobsDrawer': openToLinks(page(() => import('./views'), 'PostedJobsDrawer')),
  'vandrel.app.humanresources.drawers.pjCandidateJobsDrawer': page(() => import('./views'), 'CandidatesDrawer'),
  'vandrel.app.humanresources.drawers.pjPostingJobDrawer': page(() => import('./post-drawer'), 'PostJobDrawer'),
};

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    'vandrel.app.humanresources.drawers.pjPostedJobsDrawer': undefined;
    'vandrel.app.humanresources.drawers.pjCandidateJobsDrawer': CandidatesContext;
    'vandrel.app.humanresources.drawers.pjPostingJobDrawer': PostJobContext;
  }
}
