import { type AppManifest, page, tile } from '@vandrel/framework/manifests';
import { texts } from '@vandrel/time/texts';

const stage = page(() => import('./stage/employee-stage').then(({ EmployeeStage }) => EmployeeStage));

export const manifest: AppManifest = {
  texts: [
    texts,
    (locale) => (locale === 'es' ? import('./stage/texts/es').then(({ es }) => es) : import('./stage/texts/en').then(({ en }) => en)),
    (locale) =>
      locale === 'es' ? import('./punch-clock/texts/es').then(({ es }) => es) : import('./punch-clock/texts/en').then(({ en }) => en),
    (locale) =>
      locale === 'es' ? import('./time-card/texts/es').then(({ es }) => es) : import('./time-card/texts/en').then(({ en }) => en),
  ],
  applications: {
    /** People's own time. */
    TAHTML_EMP: stage,
    /** The same, for an employee whom the firm's staff support. */
    TAA_INTERNAL: stage,
  },
  drawers: {
    'vandrel.app.time.employee.drawers.TimeCardDrawer': page(() =>
      import('./time-card/day-drawer').then(({ TimeCardDrawer }) => TimeCardDrawer),
    ),
    'vandrel.app.time.employee.drawers.PostShiftTransferDrawer': page(() =>
      import('./time-card/transfer-drawer').then(({ PostShiftTransferDrawer }) => PostShiftTransferDrawer),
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
    'vandrel.app.time.employee.drawers.PunchPromptDrawer': page(() =>
      import('./punch-clock/punch-prompt-drawer').then(({ PunchPromptDrawer }) => PunchPromptDrawer),
    ),
  },
  tiles: {
    punchWidgetTile: tile(
      page(() => import('./punch-clock/punch-tile').then(({ PunchTile }) => PunchTile)),
      { on: ['DASHBOARD_EMP'], for: { products: ['TIME'], apps: ['TAHTML_EMP'] } },
    ),
  },
};
