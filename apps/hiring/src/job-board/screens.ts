import { type LazyScreen, lazyScreen, openToLinks } from '@vandrel/framework/manifests';
import type { PostJobDrawerContext } from './post-drawer';
import type { CandidatesDrawerContext } from './views';

export const jobDrawers: Record<string, LazyScreen> = {
  'vandrel.app.humanresources.drawers.pjPostedJobsDrawer': openToLinks(
    lazyScreen(() => import('./views'), 'PostedJobsDrawer'),
  ),
  'vandrel.app.humanresources.drawers.pjCandidateJobsDrawer': lazyScreen(
    () => import('./views'),
    'CandidatesDrawer',
  ),
  'vandrel.app.humanresources.drawers.pjPostingJobDrawer': lazyScreen(
    () => import('./post-drawer'),
    'PostJobDrawer',
  ),
};

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    'vandrel.app.humanresources.drawers.pjPostedJobsDrawer': undefined;
    'vandrel.app.humanresources.drawers.pjCandidateJobsDrawer': CandidatesDrawerContext;
    'vandrel.app.humanresources.drawers.pjPostingJobDrawer': PostJobDrawerContext;
  }
}
