import { area, forAnybody } from '@vandrel/sandbox/area';
import { outsidePage } from '@vandrel/sandbox/outside-page';
import type { User, World } from '@vandrel/sandbox/world';
import { schedulerScript } from '../src/candidates/codes';
import { candidateHires } from './candidate-hires';
import { candidateNotes } from './candidate-notes';
import { offerPages } from './candidate-offer-page';
import { offerRoutes } from './candidate-offers';
import { candidateRatings, waitingFor } from './candidate-ratings';
import { candidateRecords } from './candidate-records';
import { hiring } from './candidate-rights';
import { candidateScheduling } from './candidate-scheduling';
import { candidateScreening } from './candidate-screening';
import { search } from './candidate-search';
import { CandidateBook } from './candidates-book';
import { hiringForms } from './hiring-forms';
import { application } from './postings';
import { configurationsOf } from './postings-rights';
import { schedulerPages, schedulerSite } from './scheduler-site';

declare module '@vandrel/sandbox/world' {
  interface Books {
    candidates: CandidateBook;
  }
}

/** Whether somebody wants to know what the user thinks of a candidate. */
const isAsked = (user: User, world: World): boolean =>
  user.caids.some((caid) => {
    const company = world.company(caid);
    return company && configurationsOf(company).length > 0 && waitingFor(user, world.book('candidates', company)).length > 0;
  });

const sourcing = '/sandbox/outside/sourcing';
const screeningVendor = '/sandbox/outside/screening-vendor';

/** Those who have applied for a company’s jobs. Also colleagues without a right to hiring ask here, about whom they were asked. */
export const candidates = area('candidates', {
  for: (_, company) => configurationsOf(company).length > 0,
  book: (company, world) => new CandidateBook(company, world),
  routes: {
    'GET /canman-rem/account/:caid/application/search': hiring(search),
    ...candidateRecords,
    ...candidateNotes,
    ...candidateRatings,
    ...candidateHires,
    ...candidateScreening,
    ...candidateScheduling,
    ...schedulerPages,
    ...offerRoutes,
    ...offerPages,
    [`GET ${sourcing}`]: forAnybody(() =>
      outsidePage('Getro', '<p>Companies find and write to candidates here who haven’t applied yet.</p>'),
    ),
    [`GET ${screeningVendor}`]: forAnybody(() => outsidePage('Background screening', '<p>The vendor explains here what is checked.</p>')),
  },
  applications: [
    { ...application, modes: ['admin'], for: ['bookkeeper'], concerns: isAsked },
    { ...application, modes: ['employee'], for: ['employee'], concerns: isAsked },
  ],
  ours: ['requestId', 'hasResume', 'hasCoverLetter', 'hired', 'isViewed', 'feedbackTask', 'clientIntegrations'],
  gaps: ['averageRating', 'requestedBy', 'dueDate'],
  otherForms: hiringForms,
  registry: {
    paths: { 'vandrel.hiring.screening': screeningVendor },
    urlPrefix: {
      nonCdn: {
        [schedulerScript]: `${schedulerSite}/button.js`,
        'tovlik.hiring.remote.partner.getro.url': sourcing,
      },
    },
  },
});
