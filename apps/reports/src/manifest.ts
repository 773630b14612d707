import { bilingual } from '@vandrel/framework/locale';
import { type AppManifest, lazyHostedComponent, lazyScreen } from '@vandrel/framework/manifests';

export const manifest: AppManifest = {
  texts: [
    bilingual({ en: () => import('./texts/en'), es: () => import('./texts/es') }),
    bilingual({ en: () => import('./options/texts/en'), es: () => import('./options/texts/es') }),
  ],
  applications: {
    ReportingApp: lazyHostedComponent(() => import('./application'), 'ReportsApplication'),
    /** The id under which other applications open the reports, for example a single live report. */
    RPTCTR_HTML: lazyScreen(() => import('./application'), 'ReportsApplication'),
  },
  /**
   * Other applications check whether this component exists, because some portals have no people
   * analytics.
   */
  components: {
    PeopleAnalytics: lazyHostedComponent(() => import('./analytics/analytics'), 'PeopleAnalytics'),
  },
};
