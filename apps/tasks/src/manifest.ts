import { bilingual } from '@vandrel/framework/locale';
import { type AppManifest, lazyScreen } from '@vandrel/framework/manifests';

export const manifest: AppManifest = {
  texts: [bilingual({ en: () => import('./texts/en'), es: () => import('./texts/es') })],
  applications: {
    TASKS: lazyScreen(() => import('./tasks-page'), 'TasksPage'),
  },
};
