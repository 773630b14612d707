import { area, type SandboxRequest } from '@vandrel/sandbox/area';
import type { PostingBook } from './postings-book';
import { permissionsOf } from './postings-rights';
import { portalPageRoutes } from './preferences-pages';
import { portalRoutes } from './preferences-portal';
import { questionnaireRoutes } from './preferences-questionnaires';
import { templateRoutes } from './preferences-templates';
import { reshapeHiringAnswer } from './reshape-answer';

declare module '@vandrel/sandbox/world' {
  interface Books {
    hiringPreferences: PostingBook;
  }
}
export type AreaRequest = SandboxRequest<'hiringPreferences'>;

/**
 * The preferences for a company's hiring. They affect all its jobs, so they need the full hiring
 * right.
 */
export const hiringPreferences = area('hiringPreferences', {
  canAsk: (user, company) => permissionsOf(user, company).enableFull === true,
  book: (company, world) => world.book('postings', company),
  routes: { ...templateRoutes, ...questionnaireRoutes, ...portalRoutes, ...portalPageRoutes },
  sandboxOnly: ['requestId'],
  reshapeAnswer: reshapeHiringAnswer,
});
