import { type LazyScreen, lazyScreen } from '@vandrel/framework/manifests';
import type { CommentsDrawerContext } from './comments-drawer';
import type { GoalDrawerContext } from './goal-drawer';
import type { GoalListDrawerContext } from './list-controller';

/** The drawers for goals. The drawer for files is the same as for notes. */
export const goalDrawers: Record<string, LazyScreen> = {
  'vandrel.app.humanresources.drawers.gdGoalListDrawer': lazyScreen(
    () => import('./list-drawer'),
    'GoalListDrawer',
  ),
  'vandrel.app.humanresources.drawers.gdGoalEditDrawer': lazyScreen(
    () => import('./goal-drawer'),
    'GoalDrawer',
  ),
  'vandrel.app.humanresources.drawers.gdGoalCommentDrawer': lazyScreen(
    () => import('./comments-drawer'),
    'CommentsDrawer',
  ),
};

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    'vandrel.app.humanresources.drawers.gdGoalListDrawer': GoalListDrawerContext;
    'vandrel.app.humanresources.drawers.gdGoalEditDrawer': GoalDrawerContext;
    'vandrel.app.humanresources.drawers.gdGoalCommentDrawer': CommentsDrawerContext;
  }
}
