import { bilingual } from '@vandrel/framework/locale';
import { type AppManifest, closedToLinks, component, page } from '@vandrel/framework/manifests';
import { manyTexts } from '@vandrel/time/many-people-texts';
import { texts } from '@vandrel/time/texts';
import type { EntryDrawerContext } from './details/entry/entry-drawer';
import type { WorkerDayContext } from './missing-punches/worker-day-stage';
import type { ApprovalRoleContext, DateRangeContext } from './summary/drawer-contexts';
import type { InsightsDrawerContext } from './summary/insights-drawer';
import type { LayoutContext } from './summary/layouts/layout-drawer';
import type { LayoutsContext } from './summary/layouts/layouts-drawer';

const dayDetails = component(() => import('./details/hosted').then(({ AdditionalDayDetails }) => AdditionalDayDetails));
const details = component(() => import('./details/details-app').then(({ AdminTimeCardDetailsApp }) => AdminTimeCardDetailsApp));
const classicCard = page(() => import('./classic-card/classic-card').then(({ ClassicCard }) => ClassicCard));
const batch = component(() => import('./batch/batch-app').then(({ TimeCardBatchActionApp }) => TimeCardBatchActionApp));
const adjustments = component(() => import('./pay-adjustments/hosted').then((hosted) => hosted.PayAdjustmentDetailsView));
const mapStart = component(() => import('./places/hosted').then((hosted) => hosted.GoogleMapsApiInitialization));
const addAdjustment = component(() => import('./pay-adjustments/hosted').then((hosted) => hosted.PayAdjustmentAddEditApp));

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
    TimeCardHistoryCollapsible: component(() => import('./details/hosted').then((hosted) => hosted.TimeCardHistoryCollapsible)),
    KytTimeCardTile: component(() => import('./details/hosted').then((hosted) => hosted.KytTimeCardTile)),
    PayAdjustmentDetailsView: adjustments,
    TAAPayAdjustmentDetailsView: adjustments,
    PayAdjustmentAddEditApp: addAdjustment,
    TAAPayAdjustmentAddEditApp: addAdjustment,
    TAAViewTripModal: component(() => import('./places/hosted').then(({ TAAViewTripModal }) => TAAViewTripModal)),
    TAAGeoCompanyModalButton: component(() => import('./places/hosted').then(({ TAAGeoCompanyModalButton }) => TAAGeoCompanyModalButton)),
    GoogleMapsApiInitialization: mapStart,
    /** The same by its older name. */
    TAAGoogleMapsApiInitialization: mapStart,
    WorkerDayStage: component(() => import('./missing-punches/worker-day-stage').then((stage) => stage.WorkerDayStage)),
    AdminTimeCardSummary: component(() => import('./summary/time-card-summary').then((summary) => summary.AdminTimeCardSummary)),
    TimeCardSummary: component(() => import('./summary/time-card-summary').then(({ TimeCardSummary }) => TimeCardSummary)),
  },
  drawers: {
    WorkerDayStage: closedToLinks(page(() => import('./missing-punches/worker-day-stage').then((stage) => stage.WorkerDayDrawer))),
    ADD_NEW_ENTRY: closedToLinks(page(() => import('./details/entry/entry-drawer').then((drawer) => drawer.TAAAddEditEntryDrawer))),
    'vandrel.app.time.admin.drawers.AdminTimeCardDrawers.DateRangeDetails': closedToLinks(
      page(() => import('./classic-card/range-drawer').then((drawer) => drawer.RangeDrawer)),
    ),
    'vandrel.app.time.admin.drawers.AdminTimeCardDrawers.ChangeApprovalRole': closedToLinks(
      page(() => import('./classic-card/role-drawer').then((drawer) => drawer.ApprovalRoleDrawer)),
    ),
    TimeCardSummaryInsightsDrawer: closedToLinks(
      page(() => import('./summary/insights-drawer').then((drawer) => drawer.TimeCardSummaryInsightsDrawer)),
    ),
    'vandrel.app.time.admin.drawers.AdminTimeCardDrawers.CreateAndManageLayoutsDrawer': closedToLinks(
      page(() => import('./summary/layouts/layouts-drawer').then((drawer) => drawer.CreateAndManageLayoutsDrawer)),
    ),
    'vandrel.app.time.admin.drawers.AdminTimeCardDrawers.AddLayoutDrawer': closedToLinks(
      page(() => import('./summary/layouts/layout-drawer').then((drawer) => drawer.AddLayoutDrawer)),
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
