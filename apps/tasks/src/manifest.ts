import { bilingual } from '@vandrel/framework/locale';
import { type AppManifest, page, tile } from '@vandrel/framework/manifests';
import type { Person, Task } from './remote';

export const manifest: AppManifest = {
  texts: [bilingual({ en: () => import('./texts/en'), es: () => import('./texts/es') })],
  applications: {
    TASKS: page(() => import('./task-list').then(({ TaskList }) => TaskList)),
  },
  tiles: {
    TASKS_TILE: tile(
      page(() => import('./tasks-tile').then(({ TasksTile }) => TasksTile)),
      // What waits for somebody comes before what they may want to look at.
      { title: 'tasks.title', on: ['DASHBOARD_ADM', 'DASHBOARD_ADMINT'], at: 25, for: { apps: ['TASKS'] } },
    ),
  },
  drawers: {
    'vandrel.app.tasks.drawer.task': page(() => import('./task-drawer').then(({ TaskDrawer }) => TaskDrawer)),
    'vandrel.app.tasks.drawer.assignee': page(() => import('./assignee-drawer').then(({ AssigneeDrawer }) => AssigneeDrawer)),
  },
};

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    /** The task to edit; without one, a new one. */
    'vandrel.app.tasks.drawer.task': { task?: Task };
    /** Hands the choice back to the drawer below. */
    'vandrel.app.tasks.drawer.assignee': { assignee?: Person };
  }
}
