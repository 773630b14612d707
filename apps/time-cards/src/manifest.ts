import { bilingual } from '@vandrel/framework/locale';
import { type AppManifest, closedToLinks, component, page } from '@vandrel/framework/manifests';
import { texts } from '@vandrel/time/texts';
import type { InsightsDrawerContext } from './summary/insights-drawer';

/**
 * Time cards for administrators: all of a period at a glance. Time administration shows it as one of its tabs.
 *
 * - `summary`: the list with its filters and its approval, and what sums it up. `layouts`: which columns it has.
 */
export const manifest: AppManifest = {
  texts: [
    texts,
    bilingual({ en: () => import('./summary/texts/en'), es: () => import('./summary/texts/es') }),
    bilingual({ en: () => import('./layouts/texts/en'), es: () => import('./layouts/texts/es') }),
  ],
  components: {
    TimeCardSummary: component(() => import('./summary/time-card-summary').then(({ TimeCardSummary }) => TimeCardSummary)),
  },
  drawers: {
    TimeCardSummaryInsightsDrawer: closedToLinks(
      page(() => import('./summary/insights-drawer').then((drawer) => drawer.TimeCardSummaryInsightsDrawer)),
    ),
  },
};

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    TimeCardSummaryInsightsDrawer: InsightsDrawerContext;
  }
}
