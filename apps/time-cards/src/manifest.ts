import { bilingual } from '@vandrel/framework/locale';
import { type AppManifest, closedToLinks, component, page } from '@vandrel/framework/manifests';
import { texts } from '@vandrel/time/texts';
import type { EntryDrawerContext } from './details/entry/entry-drawer';
import type { WorkerDayContext } from './missing-punches/worker-day-stage';
import type { InsightsDrawerContext } from './summary/insights-drawer';

const dayDetails = component(() => import('./details/hosted').then(({ AdditionalDayDetails }) => AdditionalDayDetails));
const details = component(() => import('./details/details-app').then(({ AdminTimeCardDetailsApp }) => AdminTimeCardDetailsApp));
const adjustments = component(() => import('./pay-adjustments/hosted').then((hosted) => hosted.PayAdjustmentDetailsView));
const addAdjustment = component(() => import('./pay-adjustments/hosted').then((hosted) => hosted.PayAdjustmentAddEditApp));

/**
 * Time cards for administrators: all of a period at a glance, which time administration shows as one of its tabs, and each of them.
 *
 * - `summary`: the list with its filters and its approval, and what sums it up. `layouts`: which columns it has.
 * - `missing-punches`: days on which somebody forgot to punch, for themselves and for their managers.
 * - `details`: one person’s time card. `details.ts` is whose, of which days and what is entered; the views follow it.
 * - `pay-adjustments`, `points`: what belongs to the same days; `person-records` is what the two have in common.
 * - `places`: where people have punched, and the ways that they are paid for.
 */
export const manifest: AppManifest = {
  texts: [
    texts,
    bilingual({ en: () => import('./summary/texts/en'), es: () => import('./summary/texts/es') }),
    bilingual({ en: () => import('./layouts/texts/en'), es: () => import('./layouts/texts/es') }),
    bilingual({ en: () => import('./details/texts/en'), es: () => import('./details/texts/es') }),
    bilingual({ en: () => import('./person-records/texts/en'), es: () => import('./person-records/texts/es') }),
    bilingual({ en: () => import('./pay-adjustments/texts/en'), es: () => import('./pay-adjustments/texts/es') }),
    bilingual({ en: () => import('./points/texts/en'), es: () => import('./points/texts/es') }),
    bilingual({ en: () => import('./places/texts/en'), es: () => import('./places/texts/es') }),
    bilingual({ en: () => import('./missing-punches/texts/en'), es: () => import('./missing-punches/texts/es') }),
  ],
  applications: { TAA_ADMIN_TIME_CARD_DETAILS_APP: details },
  components: {
    AdminTimeCardDetailsApp: details,
    /** The same by its older name. */
    TAAAdminTimeCardDetailsApp: details,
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
    TimeCardSummary: component(() => import('./summary/time-card-summary').then(({ TimeCardSummary }) => TimeCardSummary)),
  },
  drawers: {
    WorkerDayStage: closedToLinks(page(() => import('./missing-punches/worker-day-stage').then((stage) => stage.WorkerDayStage))),
    ADD_NEW_ENTRY: closedToLinks(page(() => import('./details/entry/entry-drawer').then((drawer) => drawer.TAAAddEditEntryDrawer))),
    TimeCardSummaryInsightsDrawer: closedToLinks(
      page(() => import('./summary/insights-drawer').then((drawer) => drawer.TimeCardSummaryInsightsDrawer)),
    ),
  },
};

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    ADD_NEW_ENTRY: EntryDrawerContext;
    WorkerDayStage: WorkerDayContext;
    TimeCardSummaryInsightsDrawer: InsightsDrawerContext;
  }
}
