import { bilingual } from '@vandrel/framework/locale';
import { type AppManifest, component, page, tile } from '@vandrel/framework/manifests';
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

const clockSettings = component(() => import('./hub/clock-settings-button'), 'TimeClockStatusSettingsButton');
const employeeDetails = component(() => import('./status-board/person/person-app'), 'AdminEEDetailsApp');
const timeOffBatch = component(() => import('./time-off/batch/batch-home'), 'BatchActionHomeApp');
const cumulativeReport = component(() => import('./time-reports/cumulative-report'), 'EmailCumulativeMonthlyReport');
const reminders = page(() => import('./reminders/reminders-drawer'), 'SendRemindersDrawer');
const stage = page(() => import('./stage/stage'), 'AdminStage');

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
    TAA_ADMIN_BATCHACTION: page(() => import('./stage/batch-stage'), 'BatchActionsStage'),
    TAA_ADMIN_TASKS: page(() => import('./stage/inbox-stage'), 'AdminTasksStage'),
    /** One person, from the status board and others. */
    TAA_ADMIN_HUB_EE_DETAILS: employeeDetails,
    TAA_ADMIN_BLENDED_EXPERIENCE: page(() => import('./stage/classic-action-stage'), 'ClassicActionStage'),
    TAA_ADMIN_CLASSIC_EXPERIENCE: page(() => import('./stage/classic-stage'), 'ClassicStage'),
  },
  components: {
    AdminEEDetailsApp: employeeDetails,
    /** The same by its older name. */
    TAAAdminEEDetailsApp: employeeDetails,
    BatchActionHomeApp: timeOffBatch,
    /** The same by its older name. */
    TAABatchActionHomeApp: timeOffBatch,
    TAAAdminTimeOffRequests: component(() => import('./time-off/requests/hosted'), 'TAAAdminTimeOffRequests'),
    EmailCumulativeMonthlyReport: cumulativeReport,
    TAAEmailCumulativeMonthlyReport: cumulativeReport,
    EmailTimeCardReport: component(() => import('./time-reports/time-card-report'), 'EmailTimeCardReport'),
    TimeClockStatusSettingsButton: clockSettings,
    /** The same by its older name. */
    TAATimeClockStatusSettingsButton: clockSettings,
  },
  tiles: {
    quonEmployeeStatusBoardTile: tile(
      page(() => import('./status-board/status-board-tile'), 'StatusBoardTile'),
      {
        title: 'vandrel.app.time.admin.statusBoard.title',
        on: ['DASHBOARD_ADM', 'DASHBOARD_ADMINT'],
        for: { products: ['TIME'], apps: ['TAA_ADMIN', 'TAA_ADMIN_INTERNAL'] },
      },
    ),
    TIME_TASKS_TILE: tile(
      page(() => import('./tasks/time-tasks-tile'), 'TimeTasksTile'),
      { title: 'vandrel.app.time.admin.stage.header.title', on: ['TASKS'], at: 20, for: { products: ['TIME'], apps: ['TAA_ADMIN_TASKS'] } },
    ),
    /** On a person’s dashboard. */
    'vandrel.app.time.admin.tile.timeTile': tile(
      page(() => import('./time-off/person/time-off-tile'), 'TimeOffTile'),
      {
        title: 'vandrel.app.time.admin.timeOff.title',
        on: ['TALENT_DASHBOARD_ADM'],
        for: { products: ['TIME'], apps: ['TAA_ADMIN', 'TAA_ADMIN_INTERNAL'] },
      },
    ),
  },
  drawers: {
    'vandrel.app.time.admin.drawers.OverviewHubDrawers.CustomizeGraphDrawer': page(
      () => import('./hub/customize-graph-drawer'),
      'CustomizeGraphDrawer',
    ),
    'vandrel.app.time.admin.drawers.OverviewHubDrawers.TimeSummaryDrawer': page(
      () => import('./hub/time-summary-drawer'),
      'TimeSummaryDrawer',
    ),
    'vandrel.app.time.admin.drawers.OverviewHubDrawers.CustomizeDetailedBreakdownDrawer': page(
      () => import('./hub/customize-breakdown-drawer'),
      'CustomizeBreakdownDrawer',
    ),
    'vandrel.app.time.admin.drawers.OverviewHubDrawers.TimeClockDetailsDrawer': page(
      () => import('./hub/time-clock-drawer'),
      'TimeClockDrawer',
    ),
    'vandrel.app.time.admin.drawers.TaskDrawers.TimeOffRequest': page(() => import('./tasks/time-off-drawer'), 'TimeOffRequestDrawer'),
    'vandrel.app.time.admin.drawers.TaskDrawers.BuyoutRequest': page(() => import('./tasks/buyout-drawer'), 'BuyoutDrawer'),
    'vandrel.app.time.admin.drawers.TaskDrawers.CompTimeRequest': page(() => import('./tasks/comp-time-drawer'), 'CompTimeDrawer'),
    'vandrel.app.time.admin.drawers.TaskDrawers.MissingPunch': page(() => import('./tasks/missing-punch-drawer'), 'MissingPunchDrawer'),
    'vandrel.app.time.admin.drawers.TaskDrawers.TimeCardException': page(
      () => import('./tasks/exception-drawer'),
      'TimeCardExceptionDrawer',
    ),
    'vandrel.app.time.admin.drawers.TaskDrawers.ShiftSwapRequest': page(() => import('./tasks/swap-drawer'), 'ShiftSwapDrawer'),
    'vandrel.app.time.admin.drawers.TaskDrawers.PayAdjustmentRequest': page(
      () => import('./tasks/adjustment-drawer'),
      'PayAdjustmentDrawer',
    ),
    'vandrel.app.time.admin.drawers.TaskDrawers.PayAdjustmentRequestEdit': page(
      () => import('./tasks/adjustment-edit-drawer'),
      'PayAdjustmentEditDrawer',
    ),
    'vandrel.app.time.admin.drawers.TaskDrawers.AddComment': page(() => import('./tasks/comment-drawer'), 'CommentDrawer'),
    'vandrel.app.time.admin.drawers.TimeOffAdminDrawers.TimeOffAdmin': page(
      () => import('./time-off/person/person-drawer'),
      'TimeOffAdminDrawer',
    ),
    'vandrel.app.time.admin.drawers.TimeOffAdminDrawers.TimeOffRequestsSummary': page(
      () => import('./time-off/calendar/day-drawer'),
      'TimeOffRequestsSummaryDrawer',
    ),
    'vandrel.app.time.admin.drawers.TimeOffAdminDrawers.ScheduleTimeOff': page(
      () => import('./time-off/person/schedule-drawer'),
      'ScheduleTimeOffDrawer',
    ),
    'vandrel.app.time.admin.drawers.TimeOffAdminDrawers.AddAdjustment': page(
      () => import('./time-off/person/adjust-drawer'),
      'AddAdjustmentDrawer',
    ),
    'vandrel.app.time.admin.drawers.TimeOffAdminDrawers.PauseAccrual': page(
      () => import('./time-off/person/pause-drawer'),
      'PauseAccrualDrawer',
    ),
    'vandrel.app.time.admin.drawers.TimeOffAdminDrawers.AddBuyout': page(
      () => import('./time-off/person/buyout-drawer'),
      'AddBuyoutDrawer',
    ),
    'vandrel.app.time.admin.drawers.TimeOffAdminDrawers.RecalculateBalance': page(
      () => import('./time-off/person/recalculate-drawer'),
      'RecalculateBalanceDrawer',
    ),
    'vandrel.app.time.admin.drawers.TimeOffAdminDrawers.ManageBalances': page(
      () => import('./time-off/person/policy-drawer'),
      'ManageBalancesDrawer',
    ),
    'vandrel.app.time.admin.drawers.TimeOffAdminDrawers.ManageBalancesDetail': page(
      () => import('./time-off/person/balance-drawer'),
      'ManageBalancesDetailDrawer',
    ),
    'vandrel.app.time.admin.drawers.TimeOffAdminDrawers.AssignTimeOffPolicy': page(
      () => import('./time-off/person/assign-drawer'),
      'AssignTimeOffPolicyDrawer',
    ),
    'vandrel.app.time.admin.drawers.TimeOffAdminDrawers.EditTimeOffPolicyAssign': page(
      () => import('./time-off/person/override-drawer'),
      'EditTimeOffPolicyAssignDrawer',
    ),
    SendRemindersDrawer: reminders,
    /** The same by its older name. */
    TAASendRemindersDrawer: reminders,
    TAAEmployeeAlertsDrawer: page(() => import('./preferences/alerts-drawer'), 'TAAEmployeeAlertsDrawer'),
    'vandrel.app.time.shared.drawers.TaaDisplayPreferencesDrawer': page(
      () => import('./preferences/display-drawer'),
      'TaaDisplayPreferencesDrawer',
    ),
    TAAEditTimeoffRequestDrawer: page(() => import('./time-off/person/edit-request-drawer'), 'TAAEditTimeoffRequestDrawer'),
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
