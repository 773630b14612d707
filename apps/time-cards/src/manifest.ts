import { bilingual } from '@vandrel/framework/locale';
import { type AppManifest, component, page } from '@vandrel/framework/manifests';
import { manyTexts } from '@vandrel/time/many-people-texts';
import { texts } from '@vandrel/time/texts';
import type { EntryDrawerContext } from './details/entry/entry-drawer';
import type { WorkerDayContext } from './missing-punches/worker-day-stage';
import type { ApprovalRoleContext, DateRangeContext } from './summary/drawer-contexts';
import type { InsightsDrawerContext } from './summary/insights-drawer';
import type { LayoutContext } from './summary/layouts/layout-drawer';
import type { LayoutsContext } from './summary/layouts/layouts-drawer';

const dayDetails = component(() => import('./details/hosted'), 'AdditionalDayDetails');
const details = component(() => import('./details/details-app'), 'AdminTimeCardDetailsApp');
const classicCard = page(() => import('./classic-card/classic-card'), 'ClassicCard');
const batch = component(() => import('./batch/batch-app'), 'TimeCardBatchActionApp');
const adjustments = component(() => import('./pay-adjustments/hosted'), 'PayAdjustmentDetailsView');
const mapStart = component(() => import('./places/hosted'), 'GoogleMapsApiInitialization');
const addAdjustment = component(() => import('./pay-adjustments/hosted'), 'PayAdjustmentAddEditApp');

export const manifest: AppManifest = {
  texts: [
    texts,
    manyTexts,
    bilingual({ en: () => import('./summary/texts/en'), es: () => import('./summary/texts/es') }),
    bilingual({ en: () => import('./batch/texts/en'), es: () => import('./batch/texts/es') }),
    bilingual({ en: () => import('./summary/layouts/texts/en'), es: () => import('./summary/layouts/texts/es') }),
    bilingual({ en: () => import('./notes/texts/en'), es: () => import('./notes/texts/es') }),
    bilingual({ en: () => import('./details/texts/en'), es: () => import('./details/texts/es') }),
    bilingual({ en: () => import('./classic-card/texts/en'), es: () => import('./classic-card/texts/es') }),
    bilingual({ en: () => import('./person-records/texts/en'), es: () => import('./person-records/texts/es') }),
    bilingual({ en: () => import('./pay-adjustments/texts/en'), es: () => import('./pay-adjustments/texts/es') }),
    bilingual({ en: () => import('./points/texts/en'), es: () => import('./points/texts/es') }),
    bilingual({ en: () => import('./places/texts/en'), es: () => import('./places/texts/es') }),
    bilingual({ en: () => import('./missing-punches/texts/en'), es: () => import('./missing-punches/texts/es') }),
  ],
  applications: {
    TAA_ADMIN_TIME_CARD_DETAILS_APP: details,
    TAA_ADMIN_TIMECARD_BATCHACTION: batch,
    TAA_ADMIN_TIMECARD_DETAILS: classicCard,
    /** The same for the firm’s staff. */
    TAA_ADMIN_TIMECARD_DETAILS_INTERNAL: classicCard,
  },
  components: {
    AdminTimeCardDetailsApp: details,
    /** The same by its older name. */
    TAAAdminTimeCardDetailsApp: details,
    TimeCardBatchActionApp: batch,
    /** The same by its older name. */
    TAATimeCardBatchActionApp: batch,
    AdditionalDayDetails: dayDetails,
    TAAAdditionalDayDetails: dayDetails,
    TimeCardHistoryCollapsible: component(() => import('./details/hosted'), 'TimeCardHistoryCollapsible'),
    KytTimeCardTile: component(() => import('./details/hosted'), 'KytTimeCardTile'),
    PayAdjustmentDetailsView: adjustments,
    TAAPayAdjustmentDetailsView: adjustments,
    PayAdjustmentAddEditApp: addAdjustment,
    TAAPayAdjustmentAddEditApp: addAdjustment,
    TAAViewTripModal: component(() => import('./places/hosted'), 'TAAViewTripModal'),
    TAAGeoCompanyModalButton: component(() => import('./places/hosted'), 'TAAGeoCompanyModalButton'),
    GoogleMapsApiInitialization: mapStart,
    /** The same by its older name. */
    TAAGoogleMapsApiInitialization: mapStart,
    WorkerDayStage: component(() => import('./missing-punches/worker-day-stage'), 'WorkerDayStage'),
    AdminTimeCardSummary: component(() => import('./summary/time-card-summary'), 'AdminTimeCardSummary'),
    TimeCardSummary: component(() => import('./summary/time-card-summary'), 'TimeCardSummary'),
  },
  drawers: {
    WorkerDayStage: page(() => import('./missing-punches/worker-day-stage'), 'WorkerDayDrawer'),
    ADD_NEW_ENTRY: page(() => import('./details/entry/entry-drawer'), 'TAAAddEditEntryDrawer'),
    'vandrel.app.time.admin.drawers.AdminTimeCardDrawers.DateRangeDetails': page(
      () => import('./classic-card/range-drawer'),
      'RangeDrawer',
    ),
    'vandrel.app.time.admin.drawers.AdminTimeCardDrawers.ChangeApprovalRole': page(
      () => import('./classic-card/role-drawer'),
      'ApprovalRoleDrawer',
    ),
    TimeCardSummaryInsightsDrawer: page(() => import('./summary/insights-drawer'), 'TimeCardSummaryInsightsDrawer'),
    'vandrel.app.time.admin.drawers.AdminTimeCardDrawers.CreateAndManageLayoutsDrawer': page(
      () => import('./summary/layouts/layouts-drawer'),
      'CreateAndManageLayoutsDrawer',
    ),
    'vandrel.app.time.admin.drawers.AdminTimeCardDrawers.AddLayoutDrawer': page(
      () => import('./summary/layouts/layout-drawer'),
      'AddLayoutDrawer',
    ),
  },
};

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    ADD_NEW_ENTRY: EntryDrawerContext;
    WorkerDayStage: WorkerDayContext;
    'vandrel.app.time.admin.drawers.AdminTimeCardDrawers.DateRangeDetails': DateRangeContext;
    'vandrel.app.time.admin.drawers.AdminTimeCardDrawers.ChangeApprovalRole': ApprovalRoleContext;
    TimeCardSummaryInsightsDrawer: InsightsDrawerContext;
    'vandrel.app.time.admin.drawers.AdminTimeCardDrawers.CreateAndManageLayoutsDrawer': LayoutsContext;
    'vandrel.app.time.admin.drawers.AdminTimeCardDrawers.AddLayoutDrawer': LayoutContext;
  }
}
