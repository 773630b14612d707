import { type AppManifest, page } from '@vandrel/framework/manifests';

export const manifest: AppManifest = {
  texts: [(locale) => (locale === 'es' ? import('./texts/es').then(({ es }) => es) : import('./texts/en').then(({ en }) => en))],
  applications: {
    TASKS: page(() => import('./task-list').then(({ TaskList }) => TaskList)),
  },
};
