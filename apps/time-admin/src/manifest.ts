import { bilingual } from '@vandrel/framework/locale';
import { type AppManifest, closedToLinks, component, page, tile } from '@vandrel/framework/manifests';
import { manyTexts } from '@vandrel/time/many-people-texts';
import { texts } from '@vandrel/time/texts';
import type { CustomizeBreakdownContext } from './hub/customize-breakdown-drawer';
import type { CustomizeGraphContext } from './hub/customize-graph-drawer';
import type { TimeClockContext } from './hub/time-clock-drawer';
import type { TimeSummaryContext } from './hub/time-summary-editing';
import type { DisplayContext } from './preferences/display-drawer';
import type { RemindersContext } from './reminders/reminding';
import type { AdjustmentEditContext } from './tasks/adjustment-edit-drawer';
import type { CommentContext } from './tasks/comment-drawer';
import type { RequestEditContext, TaskDrawerContext } from './tasks/task-context';
import type { DayContext } from './time-off/calendar/day-drawer';
import type { PersonContext } from './time-off/host';
import type { AdjustContext } from './time-off/person/adjust-drawer';
import type { BalanceContext } from './time-off/person/balance-drawer';
import type { Override } from './time-off/person/override-drawer';
import type { PauseContext } from './time-off/person/pause-drawer';
import type { TimeOffAdminContext } from './time-off/person/person';
import type { RecalculateContext } from './time-off/person/recalculate-drawer';

const clockSettings = component(() =>
  import('./hub/clock-settings-button').then(({ TimeClockStatusSettingsButton }) => TimeClockStatusSettingsButton),
);
const employeeDetails = component(() => import('./status-board/person/person-app').then(({ AdminEEDetailsApp }) => AdminEEDetailsApp));
const timeOffBatch = component(() => import('./time-off/batch/batch-home').then(({ BatchActionHomeApp }) => BatchActionHomeApp));
const cumulativeReport = component(() =>
  import('./time-reports/cumulative-report').then(({ EmailCumulativeMonthlyReport }) => EmailCumulativeMonthlyReport),
);
const reminders = closedToLinks(page(() => import('./reminders/reminders-drawer').then((drawer) => drawer.SendRemindersDrawer)));
const stage = page(() => import('./stage/stage').then(({ AdminStage }) => AdminStage));

export const manifest: AppManifest = {
  texts: [
    texts,
    bilingual({ en: () => import('./stage/texts/en'), es: () => import('./stage/texts/es') }),
    bilingual({ en: () => import('./hub/texts/en'), es: () => import('./hub/texts/es') }),
    bilingual({ en: () => import('./status-board/texts/en'), es: () => import('./status-board/texts/es') }),
    bilingual({ en: () => import('./tasks/texts/en'), es: () => import('./tasks/texts/es') }),
    bilingual({ en: () => import('./time-off/texts/en'), es: () => import('./time-off/texts/es') }),
    manyTexts,
    bilingual({ en: () => import('./time-off/batch/texts/en'), es: () => import('./time-off/batch/texts/es') }),
    bilingual({ en: () => import('./reminders/texts/en'), es: () => import('./reminders/texts/es') }),
    bilingual({ en: () => import('./time-reports/texts/en'), es: () => import('./time-reports/texts/es') }),
    bilingual({ en: () => import('./preferences/texts/en'), es: () => import('./preferences/texts/es') }),
  ],
  applications: {
    TAA_ADMIN: stage,
    /** The same for the firm’s staff. */
    TAA_ADMIN_INTERNAL: stage,
    TAA_ADMIN_BATCHACTION: page(() => import('./stage/batch-stage').then(({ BatchActionsStage }) => BatchActionsStage)),
    TAA_ADMIN_TASKS: page(() => import('./stage/inbox-stage').then(({ AdminTasksStage }) => AdminTasksStage)),
    /** One person, from the status board and others. */
    TAA_ADMIN_HUB_EE_DETAILS: employeeDetails,
    TAA_ADMIN_BLENDED_EXPERIENCE: page(() => import('./stage/classic-action-stage').then(({ ClassicActionStage }) => ClassicActionStage)),
    TAA_ADMIN_CLASSIC_EXPERIENCE: page(() => import('./stage/classic-stage').then(({ ClassicStage }) => ClassicStage)),
  },
  components: {
    AdminEEDetailsApp: employeeDetails,
    /** The same by its older name. */
    TAAAdminEEDetailsApp: employeeDetails,
    BatchActionHomeApp: timeOffBatch,
    /** The same by its older name. */
    TAABatchActionHomeApp: timeOffBatch,
    TAAAdminTimeOffRequests: component(() =>
      import('./time-off/requests/hosted').then(({ TAAAdminTimeOffRequests }) => TAAAdminTimeOffRequests),
    ),
    EmailCumulativeMonthlyReport: cumulativeReport,
    TAAEmailCumulativeMonthlyReport: cumulativeReport,
    EmailTimeCardReport: component(() => import('./time-reports/time-card-report').then(({ EmailTimeCardReport }) => EmailTimeCardReport)),
    TimeClockStatusSettingsButton: clockSettings,
    /** The same by its older name. */
    TAATimeClockStatusSettingsButton: clockSettings,
  },
  tiles: {
    quonEmployeeStatusBoardTile: tile(
      page(() => import('./status-board/status-board-tile').then(({ StatusBoardTile }) => StatusBoardTile)),
      {
        title: 'vandrel.app.time.admin.statusBoard.title',
        on: ['DASHBOARD_ADM', 'DASHBOARD_ADMINT'],
        for: { products: ['TIME'], apps: ['TAA_ADMIN', 'TAA_ADMIN_INTERNAL'] },
      },
    ),
    TIME_TASKS_TILE: tile(
      page(() => import('./tasks/time-tasks-tile').then(({ TimeTasksTile }) => TimeTasksTile)),
      { title: 'vandrel.app.time.admin.stage.header.title', on: ['TASKS'], at: 20, for: { products: ['TIME'], apps: ['TAA_ADMIN_TASKS'] } },
    ),
    /** On a person’s dashboard. */
    'vandrel.app.time.admin.tile.timeTile': tile(
      page(() => import('./time-off/person/time-off-tile').then(({ TimeOffTile }) => TimeOffTile)),
      {
        title: 'vandrel.app.time.admin.timeOff.title',
        on: ['TALENT_DASHBOARD_ADM'],
        for: { products: ['TIME'], apps: ['TAA_ADMIN', 'TAA_ADMIN_INTERNAL'] },
      },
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
    'vandrel.app.time.admin.drawers.TaskDrawers.TimeOffRequest': closedToLinks(
      page(() => import('./tasks/time-off-drawer').then((drawer) => drawer.TimeOffRequestDrawer)),
    ),
    'vandrel.app.time.admin.drawers.TaskDrawers.BuyoutRequest': closedToLinks(
      page(() => import('./tasks/buyout-drawer').then((drawer) => drawer.BuyoutDrawer)),
    ),
    'vandrel.app.time.admin.drawers.TaskDrawers.CompTimeRequest': closedToLinks(
      page(() => import('./tasks/comp-time-drawer').then((drawer) => drawer.CompTimeDrawer)),
    ),
    'vandrel.app.time.admin.drawers.TaskDrawers.MissingPunch': closedToLinks(
      page(() => import('./tasks/missing-punch-drawer').then((drawer) => drawer.MissingPunchDrawer)),
    ),
    'vandrel.app.time.admin.drawers.TaskDrawers.TimeCardException': closedToLinks(
      page(() => import('./tasks/exception-drawer').then((drawer) => drawer.TimeCardExceptionDrawer)),
    ),
    'vandrel.app.time.admin.drawers.TaskDrawers.ShiftSwapRequest': closedToLinks(
      page(() => import('./tasks/swap-drawer').then((drawer) => drawer.ShiftSwapDrawer)),
    ),
    'vandrel.app.time.admin.drawers.TaskDrawers.PayAdjustmentRequest': closedToLinks(
      page(() => import('./tasks/adjustment-drawer').then((drawer) => drawer.PayAdjustmentDrawer)),
    ),
    'vandrel.app.time.admin.drawers.TaskDrawers.PayAdjustmentRequestEdit': closedToLinks(
      page(() => import('./tasks/adjustment-edit-drawer').then((drawer) => drawer.PayAdjustmentEditDrawer)),
    ),
    'vandrel.app.time.admin.drawers.TaskDrawers.AddComment': closedToLinks(
      page(() => import('./tasks/comment-drawer').then((drawer) => drawer.CommentDrawer)),
    ),
    'vandrel.app.time.admin.drawers.TimeOffAdminDrawers.TimeOffAdmin': closedToLinks(
      page(() => import('./time-off/person/person-drawer').then((drawer) => drawer.TimeOffAdminDrawer)),
    ),
    'vandrel.app.time.admin.drawers.TimeOffAdminDrawers.TimeOffRequestsSummary': closedToLinks(
      page(() => import('./time-off/calendar/day-drawer').then((drawer) => drawer.TimeOffRequestsSummaryDrawer)),
    ),
    'vandrel.app.time.admin.drawers.TimeOffAdminDrawers.ScheduleTimeOff': closedToLinks(
      page(() => import('./time-off/person/schedule-drawer').then((drawer) => drawer.ScheduleTimeOffDrawer)),
    ),
    'vandrel.app.time.admin.drawers.TimeOffAdminDrawers.AddAdjustment': closedToLinks(
      page(() => import('./time-off/person/adjust-drawer').then((drawer) => drawer.AddAdjustmentDrawer)),
    ),
    'vandrel.app.time.admin.drawers.TimeOffAdminDrawers.PauseAccrual': closedToLinks(
      page(() => import('./time-off/person/pause-drawer').then((drawer) => drawer.PauseAccrualDrawer)),
    ),
    'vandrel.app.time.admin.drawers.TimeOffAdminDrawers.AddBuyout': closedToLinks(
      page(() => import('./time-off/person/buyout-drawer').then((drawer) => drawer.AddBuyoutDrawer)),
    ),
    'vandrel.app.time.admin.drawers.TimeOffAdminDrawers.RecalculateBalance': closedToLinks(
      page(() => import('./time-off/person/recalculate-drawer').then((drawer) => drawer.RecalculateBalanceDrawer)),
    ),
    'vandrel.app.time.admin.drawers.TimeOffAdminDrawers.ManageBalances': closedToLinks(
      page(() => import('./time-off/person/policy-drawer').then((drawer) => drawer.ManageBalancesDrawer)),
    ),
    'vandrel.app.time.admin.drawers.TimeOffAdminDrawers.ManageBalancesDetail': closedToLinks(
      page(() => import('./time-off/person/balance-drawer').then((drawer) => drawer.ManageBalancesDetailDrawer)),
    ),
    'vandrel.app.time.admin.drawers.TimeOffAdminDrawers.AssignTimeOffPolicy': closedToLinks(
      page(() => import('./time-off/person/assign-drawer').then((drawer) => drawer.AssignTimeOffPolicyDrawer)),
    ),
    'vandrel.app.time.admin.drawers.TimeOffAdminDrawers.EditTimeOffPolicyAssign': closedToLinks(
      page(() => import('./time-off/person/override-drawer').then((drawer) => drawer.EditTimeOffPolicyAssignDrawer)),
    ),
    SendRemindersDrawer: reminders,
    /** The same by its older name. */
    TAASendRemindersDrawer: reminders,
    TAAEmployeeAlertsDrawer: closedToLinks(
      page(() => import('./preferences/alerts-drawer').then((drawer) => drawer.TAAEmployeeAlertsDrawer)),
    ),
    'vandrel.app.time.shared.drawers.TaaDisplayPreferencesDrawer': closedToLinks(
      page(() => import('./preferences/display-drawer').then((drawer) => drawer.TaaDisplayPreferencesDrawer)),
    ),
    TAAEditTimeoffRequestDrawer: closedToLinks(
      page(() => import('./time-off/person/edit-request-drawer').then((drawer) => drawer.TAAEditTimeoffRequestDrawer)),
    ),
  },
};

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    'vandrel.app.time.admin.drawers.OverviewHubDrawers.CustomizeGraphDrawer': CustomizeGraphContext;
    'vandrel.app.time.admin.drawers.OverviewHubDrawers.TimeSummaryDrawer': TimeSummaryContext;
    'vandrel.app.time.admin.drawers.OverviewHubDrawers.CustomizeDetailedBreakdownDrawer': CustomizeBreakdownContext;
    'vandrel.app.time.admin.drawers.OverviewHubDrawers.TimeClockDetailsDrawer': TimeClockContext;
    'vandrel.app.time.admin.drawers.TaskDrawers.TimeOffRequest': TaskDrawerContext;
    'vandrel.app.time.admin.drawers.TaskDrawers.BuyoutRequest': TaskDrawerContext;
    'vandrel.app.time.admin.drawers.TaskDrawers.CompTimeRequest': TaskDrawerContext;
    'vandrel.app.time.admin.drawers.TaskDrawers.MissingPunch': TaskDrawerContext;
    'vandrel.app.time.admin.drawers.TaskDrawers.TimeCardException': TaskDrawerContext;
    'vandrel.app.time.admin.drawers.TaskDrawers.ShiftSwapRequest': TaskDrawerContext;
    'vandrel.app.time.admin.drawers.TaskDrawers.PayAdjustmentRequest': TaskDrawerContext;
    'vandrel.app.time.admin.drawers.TaskDrawers.PayAdjustmentRequestEdit': AdjustmentEditContext;
    'vandrel.app.time.admin.drawers.TaskDrawers.AddComment': CommentContext;
    'vandrel.app.time.admin.drawers.TimeOffAdminDrawers.TimeOffAdmin': TimeOffAdminContext;
    'vandrel.app.time.admin.drawers.TimeOffAdminDrawers.TimeOffRequestsSummary': DayContext;
    'vandrel.app.time.admin.drawers.TimeOffAdminDrawers.ScheduleTimeOff': PersonContext;
    'vandrel.app.time.admin.drawers.TimeOffAdminDrawers.AddAdjustment': AdjustContext;
    'vandrel.app.time.admin.drawers.TimeOffAdminDrawers.PauseAccrual': PauseContext;
    'vandrel.app.time.admin.drawers.TimeOffAdminDrawers.AddBuyout': PersonContext;
    'vandrel.app.time.admin.drawers.TimeOffAdminDrawers.RecalculateBalance': RecalculateContext;
    'vandrel.app.time.admin.drawers.TimeOffAdminDrawers.ManageBalances': PersonContext;
    'vandrel.app.time.admin.drawers.TimeOffAdminDrawers.ManageBalancesDetail': BalanceContext;
    'vandrel.app.time.admin.drawers.TimeOffAdminDrawers.AssignTimeOffPolicy': PersonContext;
    'vandrel.app.time.admin.drawers.TimeOffAdminDrawers.EditTimeOffPolicyAssign': Override;
    SendRemindersDrawer: RemindersContext;
    TAASendRemindersDrawer: RemindersContext;
    'vandrel.app.time.shared.drawers.TaaDisplayPreferencesDrawer': DisplayContext;
    TAAEditTimeoffRequestDrawer: RequestEditContext;
  }
}
