import { bilingual } from '@vandrel/framework/locale';
import { type AppManifest, component, page } from '@vandrel/framework/manifests';

const load = () => import('./application').then(({ ReportsApplication }) => ReportsApplication);

export const manifest: AppManifest = {
  texts: [bilingual({ en: () => import('./texts/en'), es: () => import('./texts/es') })],
  applications: {
    ReportingApp: component(load),
    /** The same for whoever comes from another application, as to one live report. */
    RPTCTR_HTML: page(load),
  },
};
