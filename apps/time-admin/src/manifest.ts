import { bilingual } from '@vandrel/framework/locale';
import { type AppManifest, closedToLinks, component, page, tile } from '@vandrel/framework/manifests';
import { texts } from '@vandrel/time/texts';
import type { CustomizeBreakdownContext } from './hub/customize-breakdown-drawer';
import type { CustomizeGraphContext } from './hub/customize-graph-drawer';
import type { TasksContext } from './hub/tasks-drawer';
import type { TimeClockContext } from './hub/time-clock-drawer';
import type { TimeSummaryContext } from './hub/time-summary-editing';

const clockSettings = component(() =>
  import('./hub/clock-settings-button').then(({ TimeClockStatusSettingsButton }) => TimeClockStatusSettingsButton),
);
const stage = page(() => import('./stage/stage').then(({ AdminStage }) => AdminStage));

/**
 * Where things are in this application:
 *
 * - `stage`: the frame with its tabs, and which of them somebody sees. `hub` and `status-board`: two of these.
 */
export const manifest: AppManifest = {
  texts: [
    texts,
    bilingual({ en: () => import('./stage/texts/en'), es: () => import('./stage/texts/es') }),
    bilingual({ en: () => import('./hub/texts/en'), es: () => import('./hub/texts/es') }),
    bilingual({ en: () => import('./status-board/texts/en'), es: () => import('./status-board/texts/es') }),
  ],
  applications: {
    TAA_ADMIN: stage,
    /** The same for the firm’s staff. */
    TAA_ADMIN_INTERNAL: stage,
    /** One person, from the status board and others. */
    TAA_ADMIN_HUB_EE_DETAILS: component(() =>
      import('./status-board/person/person-app').then(({ AdminEEDetailsApp }) => AdminEEDetailsApp),
    ),
    TAA_ADMIN_BLENDED_EXPERIENCE: page(() => import('./stage/classic-action-stage').then(({ ClassicActionStage }) => ClassicActionStage)),
    TAA_ADMIN_CLASSIC_EXPERIENCE: page(() => import('./stage/classic-stage').then(({ ClassicStage }) => ClassicStage)),
  },
  components: {
    TimeClockStatusSettingsButton: clockSettings,
    /** The same by its older name. */
    TAATimeClockStatusSettingsButton: clockSettings,
  },
  tiles: {
    quonEmployeeStatusBoardTile: tile(
      page(() => import('./status-board/status-board-tile').then(({ StatusBoardTile }) => StatusBoardTile)),
      { on: ['DASHBOARD_ADM', 'DASHBOARD_ADMINT'], for: { products: ['TIME'], apps: ['TAA_ADMIN', 'TAA_ADMIN_INTERNAL'] } },
    ),
  },
  drawers: {
    'vandrel.app.time.admin.drawers.OverviewHubDrawers.CustomizeGraphDrawer': closedToLinks(
      page(() => import('./hub/customize-graph-drawer').then((drawer) => drawer.CustomizeGraphDrawer)),
    ),
    'vandrel.app.time.admin.drawers.OverviewHubDrawers.TimeSummaryDrawer': closedToLinks(
      page(() => import('./hub/time-summary-drawer').then((drawer) => drawer.TimeSummaryDrawer)),
    ),
    'vandrel.app.time.admin.drawers.OverviewHubDrawers.CustomizeDetailedBreakdownDrawer': closedToLinks(
      page(() => import('./hub/customize-breakdown-drawer').then((drawer) => drawer.CustomizeBreakdownDrawer)),
    ),
    'vandrel.app.time.admin.drawers.OverviewHubDrawers.TimeClockDetailsDrawer': closedToLinks(
      page(() => import('./hub/time-clock-drawer').then((drawer) => drawer.TimeClockDrawer)),
    ),
    'vandrel.app.time.admin.drawers.OverviewHubDrawers.TasksDrawer': closedToLinks(
      page(() => import('./hub/tasks-drawer').then((drawer) => drawer.TasksDrawer)),
    ),
  },
};

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    'vandrel.app.time.admin.drawers.OverviewHubDrawers.CustomizeGraphDrawer': CustomizeGraphContext;
    'vandrel.app.time.admin.drawers.OverviewHubDrawers.TimeSummaryDrawer': TimeSummaryContext;
    'vandrel.app.time.admin.drawers.OverviewHubDrawers.CustomizeDetailedBreakdownDrawer': CustomizeBreakdownContext;
    'vandrel.app.time.admin.drawers.OverviewHubDrawers.TimeClockDetailsDrawer': TimeClockContext;
    'vandrel.app.time.admin.drawers.OverviewHubDrawers.TasksDrawer': TasksContext;
  }
}
