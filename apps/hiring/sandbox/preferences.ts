import { type Asked, area } from '@vandrel/sandbox/area';
import { hiringForms } from './hiring-forms';
import type { PostingBook } from './postings-book';
import { mayOf } from './postings-rights';
import { portalPages } from './preferences-pages';
import { portalRoutes } from './preferences-portal';
import { questionnaireRoutes } from './preferences-questionnaires';
import { templateRoutes } from './preferences-templates';

declare module '@vandrel/sandbox/world' {
  interface Books {
    hiringPreferences: PostingBook;
  }
}
export type AskedHere = Asked<'hiringPreferences'>;

/** How a company hires. It concerns all its jobs, so it takes the right to everything. */
export const hiringPreferences = area('hiringPreferences', {
  for: (user, company) => mayOf(user, company).enableFull === true,
  book: (company, world) => world.book('postings', company),
  routes: { ...templateRoutes, ...questionnaireRoutes, ...portalRoutes, ...portalPages },
  ours: ['requestId'],
  otherForms: hiringForms,
});
