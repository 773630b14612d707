import { type AppManifest, closedToLinks, component, page } from '@vandrel/framework/manifests';
import { texts } from '@vandrel/time/texts';
import type { InsightsDrawerContext } from './summary/insights-drawer';

/**
 * Time cards for administrators: all of a period at a glance. Time administration shows it as one of its tabs.
 *
 * - `summary`: the list with its approval, and what sums it up. `filters`, `layouts`: what narrows time’s lists, and their columns.
 */
export const manifest: AppManifest = {
  texts: [
    texts,
    (locale) => (locale === 'es' ? import('./summary/texts/es').then(({ es }) => es) : import('./summary/texts/en').then(({ en }) => en)),
    (locale) => (locale === 'es' ? import('./filters/texts/es').then(({ es }) => es) : import('./filters/texts/en').then(({ en }) => en)),
    (locale) => (locale === 'es' ? import('./layouts/texts/es').then(({ es }) => es) : import('./layouts/texts/en').then(({ en }) => en)),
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
