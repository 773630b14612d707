import { bilingual } from '@vandrel/framework/locale';
import { type AppManifest, page } from '@vandrel/framework/manifests';

const own = page(() => import('./applications').then(({ OwnApplication }) => OwnApplication));

/**
 * Where things are in this application:
 *
 * - `data`: what the documents service answers, and the changes that keep open lists right.
 * - `lists`: the company's documents, the firm's library and one's own; `actions`: what can be done with them.
 * - `stage`: what has been opened from a list; `reading`: a document on show, and acknowledging it.
 */
export const manifest: AppManifest = {
  texts: [bilingual({ en: () => import('./texts/en'), es: () => import('./texts/es') })],
  applications: {
    COMPANY_DOCS: page(() => import('./applications').then(({ CompanyApplication }) => CompanyApplication)),
    MY_DOCS: own,
    /** The same for new workers, whom their tasks lead to one document and take back. */
    MY_DOCS_ONBOARDING: own,
  },
};
