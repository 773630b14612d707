import { bilingual } from '@vandrel/framework/locale';
import {
  type AppManifest,
  lazyHostedComponent,
  lazyScreen,
  tile,
} from '@vandrel/framework/manifests';
import { manyTexts } from '@vandrel/time/many-people-texts';
import { texts } from '@vandrel/time/texts';
import type { CustomizeBreakdownDrawerContext } from './hub/customize-breakdown-drawer';
import type { CustomizeGraphDrawerContext } from './hub/customize-graph-drawer';
import type { TimeClockDrawerContext } from './hub/time-clock-drawer';
import type { TimeSummaryDrawerContext } from './hub/time-summary-editor';
import type { DisplayDrawerContext } from './preferences/display-drawer';
import type { RemindersDrawerContext } from './reminders/reminder-sender';
import type { AdjustmentEditDrawerContext } from './tasks/adjustment-edit-drawer';
import type { CommentDrawerContext } from './tasks/comment-drawer';
import type { RequestEditDrawerContext, TaskDrawerContext } from './tasks/task-context';
import type { DayDrawerContext } from './time-off/calendar/day-drawer';
import type { TimeOffPersonDrawerContext } from './time-off/environment';
import type { AdjustDrawerContext } from './time-off/person/adjust-drawer';
import type { BalanceDrawerContext } from './time-off/person/balance-drawer';
import type { OverrideDrawerContext } from './time-off/person/override-drawer';
import type { PauseDrawerContext } from './time-off/person/pause-drawer';
import type { TimeOffAdminDrawerContext } from './time-off/person/person';
import type { RecalculateDrawerContext } from './time-off/person/recalculate-drawer';

const clockSettings = lazyHostedComponent(
  () => import('./hub/clock-settings-button'),
  'TimeClockStatusSettingsButton',
);
const employeeDetails = lazyHostedComponent(
  () => import('./status-board/person/person-app'),
  'AdminEEDetailsApp',
);
const timeOffBatch = lazyHostedComponent(
  () => import('./time-off/batch/batch-home'),
  'BatchActionHomeApp',
);
const cumulativeReport = lazyHostedComponent(
  () => import('./time-reports/cumulative-report'),
  'EmailCumulativeMonthlyReport',
);
const reminders = lazyScreen(() => import('./reminders/reminders-drawer'), 'SendRemindersDrawer');
const stage = lazyScreen(() => import('./stage/stage'), 'AdminStage');

export const manifest: AppManifest = {
  texts: [
    texts,
    bilingual({ en: () => import('./stage/texts/en'), es: () => import('./stage/texts/es') }),
    bilingual({ en: () => import('./hub/texts/en'), es: () => import('./hub/texts/es') }),
    bilingual({
      en: () => import('./status-board/texts/en'),
      es: () => import('./status-board/texts/es'),
    }),
    bilingual({ en: () => import('./tasks/texts/en'), es: () => import('./tasks/texts/es') }),
    bilingual({ en: () => import('./time-off/texts/en'), es: () => import('./time-off/texts/es') }),
    manyTexts,
    bilingual({
      en: () => import('./time-off/batch/texts/en'),
      es: () => import('./time-off/batch/texts/es'),
    }),
    bilingual({
      en: () => import('./reminders/texts/en'),
      es: () => import('./reminders/texts/es'),
    }),
    bilingual({
      en: () => import('./time-reports/texts/en'),
      es: () => import('./time-reports/texts/es'),
    }),
    bilingual({
      en: () => import('./preferences/texts/en'),
      es: () => import('./preferences/texts/es'),
    }),
  ],
  applications: {
    TAA_ADMIN: stage,
    /** The same application for the firm's staff. */
    TAA_ADMIN_INTERNAL: stage,
    TAA_ADMIN_BATCHACTION: lazyScreen(() => import('./stage/batch-stage'), 'BatchActionsStage'),
    TAA_ADMIN_TASKS: lazyScreen(() => import('./stage/inbox-stage'), 'AdminTasksStage'),
    /** The page with details of one employee. The status board and other screens open it. */
    TAA_ADMIN_HUB_EE_DETAILS: employeeDetails,
    TAA_ADMIN_BLENDED_EXPERIENCE: lazyScreen(
      () => import('./stage/classic-action-stage'),
      'ClassicActionStage',
    ),
    TAA_ADMIN_CLASSIC_EXPERIENCE: lazyScreen(() => import('./stage/classic-stage'), 'ClassicStage'),
  },
  components: {
    AdminEEDetailsApp: employeeDetails,
    /** The older id of the same component. */
    TAAAdminEEDetailsApp: employeeDetails,
    BatchActionHomeApp: timeOffBatch,
    /** The older id of the same component. */
    TAABatchActionHomeApp: timeOffBatch,
    TAAAdminTimeOffRequests: lazyHostedComponent(
      () => import('./time-off/requests/hosted'),
      'TAAAdminTimeOffRequests',
    ),
    EmailCumulativeMonthlyReport: cumulativeReport,
    TAAEmailCumulativeMonthlyReport: cumulativeReport,
    EmailTimeCardReport: lazyHostedComponent(
      () => import('./time-reports/time-card-report'),
      'EmailTimeCardReport',
    ),
    TimeClockStatusSettingsButton: clockSettings,
    /** The older id of the same component. */
    TAATimeClockStatusSettingsButton: clockSettings,
  },
  tiles: {
    quonEmployeeStatusBoardTile: tile(
      lazyScreen(() => import('./status-board/status-board-tile'), 'StatusBoardTile'),
      {
        title: 'vandrel.app.time.admin.statusBoard.title',
        pages: ['DASHBOARD_ADM', 'DASHBOARD_ADMINT'],
        requires: { products: ['TIME'], apps: ['TAA_ADMIN', 'TAA_ADMIN_INTERNAL'] },
      },
    ),
    TIME_TASKS_TILE: tile(
      lazyScreen(() => import('./tasks/time-tasks-tile'), 'TimeTasksTile'),
      {
        title: 'vandrel.app.time.admin.stage.header.title',
        pages: ['TASKS'],
        position: 20,
        requires: { products: ['TIME'], apps: ['TAA_ADMIN_TASKS'] },
      },
    ),
    /** A tile on the page about one employee. */
    'vandrel.app.time.admin.tile.timeTile': tile(
      lazyScreen(() => import('./time-off/person/time-off-tile'), 'TimeOffTile'),
      {
        title: 'vandrel.app.time.admin.timeOff.title',
        pages: ['TALENT_DASHBOARD_ADM'],
        requires: { products: ['TIME'], apps: ['TAA_ADMIN', 'TAA_ADMIN_INTERNAL'] },
      },
    ),
  },
  drawers: {
    'vandrel.app.time.admin.drawers.OverviewHubDrawers.CustomizeGraphDrawer': lazyScreen(
      () => import('./hub/customize-graph-drawer'),
      'CustomizeGraphDrawer',
    ),
    'vandrel.app.time.admin.drawers.OverviewHubDrawers.TimeSummaryDrawer': lazyScreen(
      () => import('./hub/time-summary-drawer'),
      'TimeSummaryDrawer',
    ),
    'vandrel.app.time.admin.drawers.OverviewHubDrawers.CustomizeDetailedBreakdownDrawer':
      lazyScreen(() => import('./hub/customize-breakdown-drawer'), 'CustomizeBreakdownDrawer'),
    'vandrel.app.time.admin.drawers.OverviewHubDrawers.TimeClockDetailsDrawer': lazyScreen(
      () => import('./hub/time-clock-drawer'),
      'TimeClockDrawer',
    ),
    'vandrel.app.time.admin.drawers.TaskDrawers.TimeOffRequest': lazyScreen(
      () => import('./tasks/time-off-drawer'),
      'TimeOffRequestDrawer',
    ),
    'vandrel.app.time.admin.drawers.TaskDrawers.BuyoutRequest': lazyScreen(
      () => import('./tasks/buyout-drawer'),
      'BuyoutDrawer',
    ),
    'vandrel.app.time.admin.drawers.TaskDrawers.CompTimeRequest': lazyScreen(
      () => import('./tasks/comp-time-drawer'),
      'CompTimeDrawer',
    ),
    'vandrel.app.time.admin.drawers.TaskDrawers.MissingPunch': lazyScreen(
      () => import('./tasks/missing-punch-drawer'),
      'MissingPunchDrawer',
    ),
    'vandrel.app.time.admin.drawers.TaskDrawers.TimeCardException': lazyScreen(
      () => import('./tasks/exception-drawer'),
      'TimeCardExceptionDrawer',
    ),
    'vandrel.app.time.admin.drawers.TaskDrawers.ShiftSwapRequest': lazyScreen(
      () => import('./tasks/swap-drawer'),
      'ShiftSwapDrawer',
    ),
    'vandrel.app.time.admin.drawers.TaskDrawers.PayAdjustmentRequest': lazyScreen(
      () => import('./tasks/adjustment-drawer'),
      'PayAdjustmentDrawer',
    ),
    'vandrel.app.time.admin.drawers.TaskDrawers.PayAdjustmentRequestEdit': lazyScreen(
      () => import('./tasks/adjustment-edit-drawer'),
      'PayAdjustmentEditDrawer',
    ),
    'vandrel.app.time.admin.drawers.TaskDrawers.AddComment': lazyScreen(
      () => import('./tasks/comment-drawer'),
      'CommentDrawer',
    ),
    'vandrel.app.time.admin.drawers.TimeOffAdminDrawers.TimeOffAdmin': lazyScreen(
      () => import('./time-off/person/person-drawer'),
      'TimeOffAdminDrawer',
    ),
    'vandrel.app.time.admin.drawers.TimeOffAdminDrawers.TimeOffRequestsSummary': lazyScreen(
      () => import('./time-off/calendar/day-drawer'),
      'TimeOffRequestsSummaryDrawer',
    ),
    'vandrel.app.time.admin.drawers.TimeOffAdminDrawers.ScheduleTimeOff': lazyScreen(
      () => import('./time-off/person/schedule-drawer'),
      'ScheduleTimeOffDrawer',
    ),
    'vandrel.app.time.admin.drawers.TimeOffAdminDrawers.AddAdjustment': lazyScreen(
      () => import('./time-off/person/adjust-drawer'),
      'AddAdjustmentDrawer',
    ),
    'vandrel.app.time.admin.drawers.TimeOffAdminDrawers.PauseAccrual': lazyScreen(
      () => import('./time-off/person/pause-drawer'),
      'PauseAccrualDrawer',
    ),
    'vandrel.app.time.admin.drawers.TimeOffAdminDrawers.AddBuyout': lazyScreen(
      () => import('./time-off/person/buyout-drawer'),
      'AddBuyoutDrawer',
    ),
    'vandrel.app.time.admin.drawers.TimeOffAdminDrawers.RecalculateBalance': lazyScreen(
      () => import('./time-off/person/recalculate-drawer'),
      'RecalculateBalanceDrawer',
    ),
    'vandrel.app.time.admin.drawers.TimeOffAdminDrawers.ManageBalances': lazyScreen(
      () => import('./time-off/person/policy-drawer'),
      'ManageBalancesDrawer',
    ),
    'vandrel.app.time.admin.drawers.TimeOffAdminDrawers.ManageBalancesDetail': lazyScreen(
      () => import('./time-off/person/balance-drawer'),
      'ManageBalancesDetailDrawer',
    ),
    'vandrel.app.time.admin.drawers.TimeOffAdminDrawers.AssignTimeOffPolicy': lazyScreen(
      () => import('./time-off/person/assign-drawer'),
      'AssignTimeOffPolicyDrawer',
    ),
    'vandrel.app.time.admin.drawers.TimeOffAdminDrawers.EditTimeOffPolicyAssign': lazyScreen(
      () => import('./time-off/person/override-drawer'),
      'EditTimeOffPolicyAssignDrawer',
    ),
    SendRemindersDrawer: reminders,
    /** The older id of the same drawer. */
    TAASendRemindersDrawer: reminders,
    TAAEmployeeAlertsDrawer: lazyScreen(
      () => import('./preferences/alerts-drawer'),
      'TAAEmployeeAlertsDrawer',
    ),
    'vandrel.app.time.shared.drawers.TaaDisplayPreferencesDrawer': lazyScreen(
      () => import('./preferences/display-drawer'),
      'TaaDisplayPreferencesDrawer',
    ),
    TAAEditTimeoffRequestDrawer: lazyScreen(
      () => import('./time-off/person/edit-request-drawer'),
      'TAAEditTimeoffRequestDrawer',
    ),
  },
};

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    'vandrel.app.time.admin.drawers.OverviewHubDrawers.CustomizeGraphDrawer': CustomizeGraphDrawerContext;
    'vandrel.app.time.admin.drawers.OverviewHubDrawers.TimeSummaryDrawer': TimeSummaryDrawerContext;
    'vandrel.app.time.admin.drawers.OverviewHubDrawers.CustomizeDetailedBreakdownDrawer': CustomizeBreakdownDrawerContext;
    'vandrel.app.time.admin.drawers.OverviewHubDrawers.TimeClockDetailsDrawer': TimeClockDrawerContext;
    'vandrel.app.time.admin.drawers.TaskDrawers.TimeOffRequest': TaskDrawerContext;
    'vandrel.app.time.admin.drawers.TaskDrawers.BuyoutRequest': TaskDrawerContext;
    'vandrel.app.time.admin.drawers.TaskDrawers.CompTimeRequest': TaskDrawerContext;
    'vandrel.app.time.admin.drawers.TaskDrawers.MissingPunch': TaskDrawerContext;
    'vandrel.app.time.admin.drawers.TaskDrawers.TimeCardException': TaskDrawerContext;
    'vandrel.app.time.admin.drawers.TaskDrawers.ShiftSwapRequest': TaskDrawerContext;
    'vandrel.app.time.admin.drawers.TaskDrawers.PayAdjustmentRequest': TaskDrawerContext;
    'vandrel.app.time.admin.drawers.TaskDrawers.PayAdjustmentRequestEdit': AdjustmentEditDrawerContext;
    'vandrel.app.time.admin.drawers.TaskDrawers.AddComment': CommentDrawerContext;
    'vandrel.app.time.admin.drawers.TimeOffAdminDrawers.TimeOffAdmin': TimeOffAdminDrawerContext;
    'vandrel.app.time.admin.drawers.TimeOffAdminDrawers.TimeOffRequestsSummary': DayDrawerContext;
    'vandrel.app.time.admin.drawers.TimeOffAdminDrawers.ScheduleTimeOff': TimeOffPersonDrawerContext;
    'vandrel.app.time.admin.drawers.TimeOffAdminDrawers.AddAdjustment': AdjustDrawerContext;
    'vandrel.app.time.admin.drawers.TimeOffAdminDrawers.PauseAccrual': PauseDrawerContext;
    'vandrel.app.time.admin.drawers.TimeOffAdminDrawers.AddBuyout': TimeOffPersonDrawerContext;
    'vandrel.app.time.admin.drawers.TimeOffAdminDrawers.RecalculateBalance': RecalculateDrawerContext;
    'vandrel.app.time.admin.drawers.TimeOffAdminDrawers.ManageBalances': TimeOffPersonDrawerContext;
    'vandrel.app.time.admin.drawers.TimeOffAdminDrawers.ManageBalancesDetail': BalanceDrawerContext;
    'vandrel.app.time.admin.drawers.TimeOffAdminDrawers.AssignTimeOffPolicy': TimeOffPersonDrawerContext;
    'vandrel.app.time.admin.drawers.TimeOffAdminDrawers.EditTimeOffPolicyAssign': OverrideDrawerContext;
    SendRemindersDrawer: RemindersDrawerContext;
    TAASendRemindersDrawer: RemindersDrawerContext;
    'vandrel.app.time.shared.drawers.TaaDisplayPreferencesDrawer': DisplayDrawerContext;
    TAAEditTimeoffRequestDrawer: RequestEditDrawerContext;
  }
}
