import { type LazyScreen, page } from '@vandrel/framework/manifests';
import type { CommentsContext } from './comments-drawer';
import type { GoalContext } from './goal-drawer';
import type { GoalsContext } from './list-controller';

/** The goals of one person, and what opens from them. Their file drawer is that of the notes. */
export const goalDrawers: Record<string, LazyScreen> = {
  'vandrel.app.humanresources.drawers.gdGoalListDrawer': page(() => import('./list-drawer'), 'GoalListDrawer'),
  'vandrel.app.humanresources.drawers.gdGoalEditDrawer': page(() => import('./goal-drawer'), 'GoalDrawer'),
  'vandrel.app.humanresources.drawers.gdGoalCommentDrawer': page(() => import('./comments-drawer'), 'CommentsDrawer'),
};

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    'vandrel.app.humanresources.drawers.gdGoalListDrawer': GoalsContext;
    'vandrel.app.humanresources.drawers.gdGoalEditDrawer': GoalContext;
    'vandrel.app.humanresources.drawers.gdGoalCommentDrawer': CommentsContext;
  }
}
