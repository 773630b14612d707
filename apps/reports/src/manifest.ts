import { bilingual } from '@vandrel/framework/locale';
import { type AppManifest, lazyHostedComponent, lazyScreen } from '@vandrel/framework/manifests';

export const manifest: AppManifest = {
  texts: [
    bilingual({ en: () => import('./texts/en'), es: () => import('./texts/es') }),
    bilingual({ en: () => import('./options/texts/en'), es: () => import('./options/texts/es') }),
  ],
  applications: {
    ReportingApp: lazyHostedComponent(() => import('./application'), 'ReportsApplication'),
    /** The same for whoever comes from another application, as to one live report. */
    RPTCTR_HTML: lazyScreen(() => import('./application'), 'ReportsApplication'),
  },
  /** Who leads to the people analytics looks for it: not every portal has them. */
  components: { PeopleAnalytics: lazyHostedComponent(() => import('./analytics/analytics'), 'PeopleAnalytics') },
};
