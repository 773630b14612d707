import { bilingual } from '@vandrel/framework/locale';
import { type AppManifest, closedToLinks, page, tile } from '@vandrel/framework/manifests';
import { texts } from '@vandrel/time/texts';

const stage = page(() => import('./stage/employee-stage').then(({ EmployeeStage }) => EmployeeStage));

export const manifest: AppManifest = {
  texts: [
    texts,
    bilingual({ en: () => import('./stage/texts/en'), es: () => import('./stage/texts/es') }),
    bilingual({ en: () => import('./punch-clock/texts/en'), es: () => import('./punch-clock/texts/es') }),
    bilingual({ en: () => import('./time-card/texts/en'), es: () => import('./time-card/texts/es') }),
    bilingual({ en: () => import('./timesheet/texts/en'), es: () => import('./timesheet/texts/es') }),
    bilingual({ en: () => import('./mileage/texts/en'), es: () => import('./mileage/texts/es') }),
    bilingual({ en: () => import('./agenda/texts/en'), es: () => import('./agenda/texts/es') }),
    bilingual({ en: () => import('./calendar/texts/en'), es: () => import('./calendar/texts/es') }),
    bilingual({ en: () => import('./schedule/texts/en'), es: () => import('./schedule/texts/es') }),
    bilingual({ en: () => import('./time-off/texts/en'), es: () => import('./time-off/texts/es') }),
    bilingual({ en: () => import('./status-board/texts/en'), es: () => import('./status-board/texts/es') }),
  ],
  applications: {
    /** People's own time. */
    TAHTML_EMP: stage,
    /** The same, for an employee whom the firm's staff support. */
    TAA_INTERNAL: stage,
  },
  /** A time card loads it for those who fill in theirs by hand. */
  components: {
    TIMESHEET: page(() => import('./timesheet/timesheet').then(({ Timesheet }) => Timesheet)),
  },
  drawers: {
    'vandrel.app.time.shared.drawers.EmployeeAvailabilityDrawer': page(() =>
      import('./availability/availability-drawer').then(({ EmployeeAvailabilityDrawer }) => EmployeeAvailabilityDrawer),
    ),
    'vandrel.app.time.employee.drawers.PTODrawer': page(() => import('./time-off/time-off-drawer').then(({ PTODrawer }) => PTODrawer)),
    'vandrel.app.time.employee.drawers.PTOSubmitRequestDrawer': page(() =>
      import('./time-off/request-drawer').then(({ PTOSubmitRequestDrawer }) => PTOSubmitRequestDrawer),
    ),
    'vandrel.app.time.employee.drawers.PTOSubmitBuyoutDrawer': page(() =>
      import('./time-off/buyout-drawer').then(({ PTOSubmitBuyoutDrawer }) => PTOSubmitBuyoutDrawer),
    ),
    'vandrel.app.time.employee.drawers.PTORequestDetailDrawer': page(() =>
      import('./time-off/request-detail-drawer').then(({ PTORequestDetailDrawer }) => PTORequestDetailDrawer),
    ),
    'vandrel.app.time.employee.drawers.EmployeeCalendarDetailsDrawer': page(() =>
      import('./schedule/day-details-drawer').then(({ EmployeeCalendarDetailsDrawer }) => EmployeeCalendarDetailsDrawer),
    ),
    'vandrel.app.time.employee.drawers.CalendarSettingsDrawer': page(() =>
      import('./calendar/sync-drawer').then(({ CalendarSettingsDrawer }) => CalendarSettingsDrawer),
    ),
    'vandrel.app.time.employee.drawers.MileageCalculatorTripSummaryDrawer': page(() =>
      import('./mileage/trip-drawer').then(({ MileageCalculatorTripSummaryDrawer }) => MileageCalculatorTripSummaryDrawer),
    ),
    'vandrel.app.time.employee.drawers.MileageCalculatorRouteDrawer': page(() =>
      import('./mileage/route-drawer').then(({ MileageCalculatorRouteDrawer }) => MileageCalculatorRouteDrawer),
    ),
    'vandrel.app.time.employee.drawers.TimeCardDrawer': page(() =>
      import('./time-card/day-drawer').then(({ TimeCardDrawer }) => TimeCardDrawer),
    ),
    'vandrel.app.time.employee.drawers.PostShiftTransferDrawer': page(() =>
      import('./time-card/transfer-drawer').then(({ PostShiftTransferDrawer }) => PostShiftTransferDrawer),
    ),
    'vandrel.app.time.employee.drawers.TimeSheetDayDrawer': page(() =>
      import('./timesheet/day-drawer').then(({ TimeSheetDayDrawer }) => TimeSheetDayDrawer),
    ),
    'vandrel.app.time.employee.drawers.TimeSheetShiftDrawer': page(() =>
      import('./timesheet/entry-drawer').then(({ TimeSheetShiftDrawer }) => TimeSheetShiftDrawer),
    ),
    'vandrel.app.time.employee.drawers.PayAdjustmentAddDrawer': page(() =>
      import('./time-card/adjustments/adjustments-drawer').then(({ PayAdjustmentAddDrawer }) => PayAdjustmentAddDrawer),
    ),
    'vandrel.app.time.employee.drawers.PayAdjustmentDetailDrawer': page(() =>
      import('./time-card/adjustments/detail-drawer').then(({ PayAdjustmentDetailDrawer }) => PayAdjustmentDetailDrawer),
    ),
    'vandrel.app.time.employee.drawers.PayAdjustmentEditDrawer': page(() =>
      import('./time-card/adjustments/edit-drawer').then(({ PayAdjustmentEditDrawer }) => PayAdjustmentEditDrawer),
    ),
    'vandrel.app.time.employee.drawers.CompTimeAddDrawer': page(() =>
      import('./time-card/comp-time-drawers').then(({ CompTimeAddDrawer }) => CompTimeAddDrawer),
    ),
    'vandrel.app.time.employee.drawers.CompTimeDetailDrawer': page(() =>
      import('./time-card/comp-time-drawers').then(({ CompTimeDetailDrawer }) => CompTimeDetailDrawer),
    ),
    'vandrel.app.time.employee.drawers.LaborLevelPickerDrawer': page(() =>
      import('./labor-level-picker/labor-level-picker-drawer').then(({ LaborLevelPickerDrawer }) => LaborLevelPickerDrawer),
    ),
    'vandrel.app.time.employee.drawers.PunchPromptDrawer': closedToLinks(
      page(() => import('./punch-clock/punch-prompt-drawer').then(({ PunchPromptDrawer }) => PunchPromptDrawer)),
    ),
  },
  tiles: {
    punchWidgetTile: tile(
      page(() => import('./stage/punch-tile').then(({ PunchTile }) => PunchTile)),
      { title: 'app.time.punch.title', on: ['DASHBOARD_EMP'], for: { products: ['TIME'], apps: ['TAHTML_EMP'] } },
    ),
    mileageCalculatorTile: tile(
      page(() => import('./mileage/trip-on-dashboard').then(({ TripOnDashboard }) => TripOnDashboard)),
      {
        title: 'app.time.employee.mileageCalculator.title',
        on: ['DASHBOARD_EMP'],
        for: { products: ['TIME'], apps: ['TAHTML_EMP'] },
        isForTravel: true,
      },
    ),
    ptoWidgetTile: tile(
      page(() => import('./stage/time-off-tile').then(({ TimeOffTile }) => TimeOffTile)),
      { title: 'app.time.employee.pto.widget.title.timeOff', on: ['DASHBOARD_EMP'], for: { products: ['TIME'], apps: ['TAHTML_EMP'] } },
    ),
  },
};
