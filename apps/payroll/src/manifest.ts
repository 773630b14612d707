import { type AppManifest, page } from '@vandrel/framework/manifests';

export const manifest: AppManifest = {
  texts: [(locale) => (locale === 'es' ? import('./texts/es').then(({ es }) => es) : import('./texts/en').then(({ en }) => en))],
  applications: {
    PAYROLL_HTML: page(() => import('./stage').then(({ PayrollStage }) => PayrollStage)),
  },
};
