import { bilingual } from '@vandrel/framework/locale';
import { type AppManifest, lazyScreen, openToLinks, tile } from '@vandrel/framework/manifests';
import { texts } from '@vandrel/time/texts';

const stage = lazyScreen(() => import('./stage/employee-stage'), 'EmployeeStage');

export const manifest: AppManifest = {
  texts: [
    texts,
    bilingual({ en: () => import('./stage/texts/en'), es: () => import('./stage/texts/es') }),
    bilingual({
      en: () => import('./punch-clock/texts/en'),
      es: () => import('./punch-clock/texts/es'),
    }),
    bilingual({
      en: () => import('./time-card/texts/en'),
      es: () => import('./time-card/texts/es'),
    }),
    bilingual({
      en: () => import('./timesheet/texts/en'),
      es: () => import('./timesheet/texts/es'),
    }),
    bilingual({ en: () => import('./mileage/texts/en'), es: () => import('./mileage/texts/es') }),
    bilingual({ en: () => import('./agenda/texts/en'), es: () => import('./agenda/texts/es') }),
    bilingual({ en: () => import('./calendar/texts/en'), es: () => import('./calendar/texts/es') }),
    bilingual({ en: () => import('./schedule/texts/en'), es: () => import('./schedule/texts/es') }),
    bilingual({ en: () => import('./time-off/texts/en'), es: () => import('./time-off/texts/es') }),
    bilingual({
      en: () => import('./status-board/texts/en'),
      es: () => import('./status-board/texts/es'),
    }),
  ],
  applications: {
    /** The application for an employee's own time. */
    TAHTML_EMP: stage,
    /** The same application, for an employee whom the firm's staff support. */
    TAA_INTERNAL: stage,
  },
  /** The time card loads this component for employees who type their hours. */
  components: {
    TIMESHEET: lazyScreen(() => import('./timesheet/timesheet'), 'Timesheet'),
  },
  drawers: {
    'vandrel.app.time.shared.drawers.EmployeeAvailabilityDrawer': openToLinks(
      lazyScreen(() => import('./availability/availability-drawer'), 'EmployeeAvailabilityDrawer'),
    ),
    'vandrel.app.time.employee.drawers.PTODrawer': openToLinks(
      lazyScreen(() => import('./time-off/time-off-drawer'), 'PTODrawer'),
    ),
    'vandrel.app.time.employee.drawers.PTOSubmitRequestDrawer': openToLinks(
      lazyScreen(() => import('./time-off/request-drawer'), 'PTOSubmitRequestDrawer'),
    ),
    'vandrel.app.time.employee.drawers.PTOSubmitBuyoutDrawer': openToLinks(
      lazyScreen(() => import('./time-off/buyout-drawer'), 'PTOSubmitBuyoutDrawer'),
    ),
    'vandrel.app.time.employee.drawers.PTORequestDetailDrawer': openToLinks(
      lazyScreen(() => import('./time-off/request-detail-drawer'), 'PTORequestDetailDrawer'),
    ),
    'vandrel.app.time.employee.drawers.EmployeeCalendarDetailsDrawer': openToLinks(
      lazyScreen(() => import('./schedule/day-details-drawer'), 'EmployeeCalendarDetailsDrawer'),
    ),
    'vandrel.app.time.employee.drawers.CalendarSettingsDrawer': openToLinks(
      lazyScreen(() => import('./calendar/sync-drawer'), 'CalendarSettingsDrawer'),
    ),
    'vandrel.app.time.employee.drawers.MileageCalculatorTripSummaryDrawer': openToLinks(
      lazyScreen(() => import('./mileage/trip-drawer'), 'MileageCalculatorTripSummaryDrawer'),
    ),
    'vandrel.app.time.employee.drawers.MileageCalculatorRouteDrawer': openToLinks(
      lazyScreen(() => import('./mileage/route-drawer'), 'MileageCalculatorRouteDrawer'),
    ),
    'vandrel.app.time.employee.drawers.TimeCardDrawer': openToLinks(
      lazyScreen(() => import('./time-card/day-drawer'), 'TimeCardDrawer'),
    ),
    'vandrel.app.time.employee.drawers.PostShiftTransferDrawer': openToLinks(
      lazyScreen(() => import('./time-card/transfer-drawer'), 'PostShiftTransferDrawer'),
    ),
    'vandrel.app.time.employee.drawers.TimeSheetDayDrawer': openToLinks(
      lazyScreen(() => import('./timesheet/day-drawer'), 'TimeSheetDayDrawer'),
    ),
    'vandrel.app.time.employee.drawers.TimeSheetShiftDrawer': openToLinks(
      lazyScreen(() => import('./timesheet/entry-drawer'), 'TimeSheetShiftDrawer'),
    ),
    'vandrel.app.time.employee.drawers.PayAdjustmentAddDrawer': openToLinks(
      lazyScreen(
        () => import('./time-card/adjustments/adjustments-drawer'),
        'PayAdjustmentAddDrawer',
      ),
    ),
    'vandrel.app.time.employee.drawers.PayAdjustmentDetailDrawer': openToLinks(
      lazyScreen(
        () => import('./time-card/adjustments/detail-drawer'),
        'PayAdjustmentDetailDrawer',
      ),
    ),
    'vandrel.app.time.employee.drawers.PayAdjustmentEditDrawer': openToLinks(
      lazyScreen(() => import('./time-card/adjustments/edit-drawer'), 'PayAdjustmentEditDrawer'),
    ),
    'vandrel.app.time.employee.drawers.CompTimeAddDrawer': openToLinks(
      lazyScreen(() => import('./time-card/comp-time-drawers'), 'CompTimeAddDrawer'),
    ),
    'vandrel.app.time.employee.drawers.CompTimeDetailDrawer': openToLinks(
      lazyScreen(() => import('./time-card/comp-time-drawers'), 'CompTimeDetailDrawer'),
    ),
    'vandrel.app.time.employee.drawers.LaborLevelPickerDrawer': openToLinks(
      lazyScreen(
        () => import('./labor-level-picker/labor-level-picker-drawer'),
        'LaborLevelPickerDrawer',
      ),
    ),
    'vandrel.app.time.employee.drawers.PunchPromptDrawer': lazyScreen(
      () => import('./punch-clock/punch-prompt-drawer'),
      'PunchPromptDrawer',
    ),
  },
  tiles: {
    punchWidgetTile: tile(
      lazyScreen(() => import('./stage/punch-tile'), 'PunchTile'),
      {
        title: 'app.time.punch.title',
        pages: ['DASHBOARD_EMP'],
        requires: { products: ['TIME'], apps: ['TAHTML_EMP'] },
      },
    ),
    mileageCalculatorTile: tile(
      lazyScreen(() => import('./mileage/trip-on-dashboard'), 'TripOnDashboard'),
      {
        title: 'app.time.employee.mileageCalculator.title',
        pages: ['DASHBOARD_EMP'],
        requires: { products: ['TIME'], apps: ['TAHTML_EMP'] },
        isForTravel: true,
      },
    ),
    ptoWidgetTile: tile(
      lazyScreen(() => import('./stage/time-off-tile'), 'TimeOffTile'),
      {
        title: 'app.time.employee.pto.widget.title.timeOff',
        pages: ['DASHBOARD_EMP'],
        requires: { products: ['TIME'], apps: ['TAHTML_EMP'] },
      },
    ),
  },
};
