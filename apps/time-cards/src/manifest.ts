import { bilingual } from '@vandrel/framework/locale';
import { type AppManifest, lazyHostedComponent, lazyScreen } from '@vandrel/framework/manifests';
import { manyTexts } from '@vandrel/time/many-people-texts';
import { texts } from '@vandrel/time/texts';
import type { EntryDrawerContext } from './details/entry/entry-drawer';
import type { WorkerDayDrawerContext } from './missing-punches/worker-day-stage';
import type { ApprovalRoleDrawerContext, DateRangeDrawerContext } from './summary/drawer-contexts';
import type { InsightsDrawerContext } from './summary/insights-drawer';
import type { LayoutDrawerContext } from './summary/layouts/layout-drawer';
import type { LayoutListDrawerContext } from './summary/layouts/layouts-drawer';

const dayDetails = lazyHostedComponent(() => import('./details/hosted'), 'AdditionalDayDetails');
const details = lazyHostedComponent(
  () => import('./details/details-app'),
  'AdminTimeCardDetailsApp',
);
const classicCard = lazyScreen(() => import('./classic-card/classic-card'), 'ClassicCard');
const batch = lazyHostedComponent(() => import('./batch/batch-app'), 'TimeCardBatchActionApp');
const adjustments = lazyHostedComponent(
  () => import('./pay-adjustments/hosted'),
  'PayAdjustmentDetailsView',
);
const mapStart = lazyHostedComponent(
  () => import('./places/hosted'),
  'GoogleMapsApiInitialization',
);
const addAdjustment = lazyHostedComponent(
  () => import('./pay-adjustments/hosted'),
  'PayAdjustmentAddEditApp',
);

export const manifest: AppManifest = {
  texts: [
    texts,
    manyTexts,
    bilingual({ en: () => import('./summary/texts/en'), es: () => import('./summary/texts/es') }),
    bilingual({ en: () => import('./batch/texts/en'), es: () => import('./batch/texts/es') }),
    bilingual({
      en: () => import('./summary/layouts/texts/en'),
      es: () => import('./summary/layouts/texts/es'),
    }),
    bilingual({ en: () => import('./notes/texts/en'), es: () => import('./notes/texts/es') }),
    bilingual({ en: () => import('./details/texts/en'), es: () => import('./details/texts/es') }),
    bilingual({
      en: () => import('./classic-card/texts/en'),
      es: () => import('./classic-card/texts/es'),
    }),
    bilingual({
      en: () => import('./person-records/texts/en'),
      es: () => import('./person-records/texts/es'),
    }),
    bilingual({
      en: () => import('./pay-adjustments/texts/en'),
      es: () => import('./pay-adjustments/texts/es'),
    }),
    bilingual({ en: () => import('./points/texts/en'), es: () => import('./points/texts/es') }),
    bilingual({ en: () => import('./places/texts/en'), es: () => import('./places/texts/es') }),
    bilingual({
      en: () => import('./missing-punches/texts/en'),
      es: () => import('./missing-punches/texts/es'),
    }),
  ],
  applications: {
    TAA_ADMIN_TIME_CARD_DETAILS_APP: details,
    TAA_ADMIN_TIMECARD_BATCHACTION: batch,
    TAA_ADMIN_TIMECARD_DETAILS: classicCard,
    /** The same application for the firm's own staff. */
    TAA_ADMIN_TIMECARD_DETAILS_INTERNAL: classicCard,
  },
  components: {
    AdminTimeCardDetailsApp: details,
    /** The older name of the same component. */
    TAAAdminTimeCardDetailsApp: details,
    TimeCardBatchActionApp: batch,
    /** The older name of the same component. */
    TAATimeCardBatchActionApp: batch,
    AdditionalDayDetails: dayDetails,
    TAAAdditionalDayDetails: dayDetails,
    TimeCardHistoryCollapsible: lazyHostedComponent(
      () => import('./details/hosted'),
      'TimeCardHistoryCollapsible',
    ),
    KytTimeCardTile: lazyHostedComponent(() => import('./details/hosted'), 'KytTimeCardTile'),
    PayAdjustmentDetailsView: adjustments,
    TAAPayAdjustmentDetailsView: adjustments,
    PayAdjustmentAddEditApp: addAdjustment,
    TAAPayAdjustmentAddEditApp: addAdjustment,
    TAAViewTripModal: lazyHostedComponent(() => import('./places/hosted'), 'TAAViewTripModal'),
    TAAGeoCompanyModalButton: lazyHostedComponent(
      () => import('./places/hosted'),
      'TAAGeoCompanyModalButton',
    ),
    GoogleMapsApiInitialization: mapStart,
    /** The older name of the same component. */
    TAAGoogleMapsApiInitialization: mapStart,
    WorkerDayStage: lazyHostedComponent(
      () => import('./missing-punches/worker-day-stage'),
      'WorkerDayStage',
    ),
    AdminTimeCardSummary: lazyHostedComponent(
      () => import('./summary/time-card-summary'),
      'AdminTimeCardSummary',
    ),
    TimeCardSummary: lazyHostedComponent(
      () => import('./summary/time-card-summary'),
      'TimeCardSummary',
    ),
  },
  drawers: {
    WorkerDayStage: lazyScreen(
      () => import('./missing-punches/worker-day-stage'),
      'WorkerDayDrawer',
    ),
    ADD_NEW_ENTRY: lazyScreen(
      () => import('./details/entry/entry-drawer'),
      'TAAAddEditEntryDrawer',
    ),
    'vandrel.app.time.admin.drawers.AdminTimeCardDrawers.DateRangeDetails': lazyScreen(
      () => import('./classic-card/range-drawer'),
      'RangeDrawer',
    ),
    'vandrel.app.time.admin.drawers.AdminTimeCardDrawers.ChangeApprovalRole': lazyScreen(
      () => import('./classic-card/role-drawer'),
      'ApprovalRoleDrawer',
    ),
    TimeCardSummaryInsightsDrawer: lazyScreen(
      () => import('./summary/insights-drawer'),
      'TimeCardSummaryInsightsDrawer',
    ),
    'vandrel.app.time.admin.drawers.AdminTimeCardDrawers.CreateAndManageLayoutsDrawer': lazyScreen(
      () => import('./summary/layouts/layouts-drawer'),
      'CreateAndManageLayoutsDrawer',
    ),
    'vandrel.app.time.admin.drawers.AdminTimeCardDrawers.AddLayoutDrawer': lazyScreen(
      () => import('./summary/layouts/layout-drawer'),
      'AddLayoutDrawer',
    ),
  },
};

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    ADD_NEW_ENTRY: EntryDrawerContext;
    WorkerDayStage: WorkerDayDrawerContext;
    'vandrel.app.time.admin.drawers.AdminTimeCardDrawers.DateRangeDetails': DateRangeDrawerContext;
    'vandrel.app.time.admin.drawers.AdminTimeCardDrawers.ChangeApprovalRole': ApprovalRoleDrawerContext;
    TimeCardSummaryInsightsDrawer: InsightsDrawerContext;
    'vandrel.app.time.admin.drawers.AdminTimeCardDrawers.CreateAndManageLayoutsDrawer': LayoutListDrawerContext;
    'vandrel.app.time.admin.drawers.AdminTimeCardDrawers.AddLayoutDrawer': LayoutDrawerContext;
  }
}
